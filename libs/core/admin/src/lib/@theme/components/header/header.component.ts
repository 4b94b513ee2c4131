import { Component, computed, inject, input, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonIcon } from '@ionic/angular/ion-icon';
import { AnalyticsService, AuthUserService, LayoutService, QOVConfig, SEOService } from '@qov/core/services';
import { mailOutline, menuOutline, notificationsOutline } from 'ionicons/icons';
import {
  GrantedDirective,
  isNarrowerThan,
  MenuService,
  SearchComponent,
  SidebarService,
  ThemeService,
  UserComponent,
  type MenuEntry,
} from '../../../kit';
import { BRAND, BRAND_LABEL } from '../brand';

/** The back office's header: the menu button, the way home, the theme, the search and the signed-in user. */
@Component({
  selector: 'lumadrin-header',
  imports: [GrantedDirective, IonIcon, SearchComponent, UserComponent],
  templateUrl: './header.component.html',
  styleUrl: './header.component.css',
  host: { role: 'banner', lang: 'en', '[class.inverse]': "position() === 'inverse'" },
})
export class HeaderComponent {
  readonly position = input<'normal' | 'inverse'>('normal');

  private readonly sidebars = inject(SidebarService);
  private readonly menus = inject(MenuService);
  private readonly themeService = inject(ThemeService);
  private readonly layout = inject(LayoutService);
  private readonly analytics = inject(AnalyticsService);
  private readonly seo = inject(SEOService);

  protected readonly icons = { mailOutline, menuOutline, notificationsOutline };
  protected readonly brandLabel = BRAND_LABEL;
  protected readonly currentLogo = signal<string | undefined>(undefined);
  protected readonly currentTheme = computed(() => this.themeService.current().name);
  protected readonly themes = [
    { value: 'default', name: 'Light' },
    { value: 'dark', name: 'Dark' },
    { value: 'cosmic', name: BRAND },
    { value: 'corporate', name: 'Corporate' },
  ];
  protected readonly userMenu: readonly MenuEntry[] = [
    { title: 'Profile' },
    { title: 'Log out', link: '/auth/logout' },
  ];
  protected readonly userPictureOnly = isNarrowerThan('1200px');
  protected readonly user = toSignal(inject(AuthUserService).userChanges);
  protected readonly isMenuOpen = computed(() => this.sidebars.state('menu-sidebar') === 'expanded');

  constructor() {
    void inject(QOVConfig)
      .getCoreConfig('cms_core')
      .then(
        (group) => {
          this.currentLogo.set(group.default_logo);
          this.seo.setCmsCore(group);
          this.seo.setFavicon();
        },
        // Without the shop's settings there is no logo, and the header shows the brand's name.
        () => undefined,
      );
  }

  toggleSidebar(): false {
    this.sidebars.toggle(true, 'menu-sidebar');
    this.layout.changeLayoutSize();
    return false;
  }

  navigateHome(): false {
    this.goToHome();
    return false;
  }

  goToHome(): void {
    this.menus.navigateHome();
  }

  startSearch(): void {
    this.analytics.trackEvent('search');
  }

  changeTheme(themeName: string): void {
    this.themeService.changeTheme(themeName);
  }

  // This app doesn't use the members below.

  toggleSettings(): false {
    this.sidebars.toggle(false, 'settings-sidebar');
    return false;
  }
}
