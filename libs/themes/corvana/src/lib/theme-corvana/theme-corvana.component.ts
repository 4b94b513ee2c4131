import { Component, DestroyRef, ElementRef, inject, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import type { ViewDidEnter, ViewDidLeave, ViewWillEnter, ViewWillLeave } from '@ionic/angular';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { IonTabBar } from '@ionic/angular/ion-tab-bar';
import { IonTabButton } from '@ionic/angular/ion-tab-button';
import { NavController } from '@ionic/angular/nav-controller';
import { AuthUserService, BACK_BUTTON_PRIORITY, PhoneApp, TokenStorage } from '@qov/core/services';
import { ShoppingCartService } from '@qov/plugins/store';
import { filter, map } from 'rxjs';
import { apps, home, logInOutline, personCircleOutline, search } from '../first-icons';
import { StaffEntrance } from '../guards/staff-entrance.service';
import { PageHistory } from '../kit';
import { StoreQuestion } from './store-question.service';

type Tab = 'home' | 'categories' | 'search' | 'cdash';

/** The exact URLs that select a tab. All others leave the selected tab as it is. */
const TABS: Record<string, Tab> = {
  '/': 'home',
  '/home': 'home',
  '/shopping/categories': 'categories',
  '/shopping/catalog': 'search',
  '/cdash': 'cdash',
};

/** The customer's screens with the tabs below them. */
@Component({
  selector: 'theme-corvana',
  imports: [IonIcon, IonLabel, IonRouterOutlet, IonTabBar, IonTabButton],
  template: `
    <a #toTabs href="#menu" (click)="focusTabs($event, menu)">Ir para o menu</a>
    <div><ion-router-outlet /></div>
    <nav #menu aria-label="Principal">
      <ion-tab-bar [selectedTab]="currentRoute()" (ionTabButtonClick)="open($event)">
        <ion-tab-button tab="home" href="/home">
          <ion-icon [icon]="icons.home" />
          <ion-label>INÍCIO</ion-label>
        </ion-tab-button>
        <ion-tab-button tab="categories" href="/shopping/categories">
          <ion-icon [icon]="icons.apps" />
          <ion-label>CATEGORIAS</ion-label>
        </ion-tab-button>
        <ion-tab-button tab="search" href="/shopping/catalog">
          <ion-icon [icon]="icons.search" />
          <ion-label>BUSCA</ion-label>
        </ion-tab-button>
        <ion-tab-button tab="cdash" href="/cdash">
          <ion-icon [icon]="userIsAuthenticated() ? icons.personCircleOutline : icons.logInOutline" />
          <ion-label>{{ userIsAuthenticated() ? 'PERFIL' : 'ENTRAR' }}</ion-label>
        </ion-tab-button>
      </ion-tab-bar>
    </nav>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
    }
    div {
      position: relative;
      flex: 1;
      contain: layout size style;
      /* The tab bar keeps the distance to the screen's lower edge: pages above it need none. */
      --ion-safe-area-bottom: 0px;
    }
    a {
      position: absolute;
      z-index: 20;
      top: calc(6px + var(--ion-safe-area-top, 0px));
      left: 6px;
      padding: 10px var(--qov-space-4);
      border-radius: var(--qov-radius-pill);
      background: var(--ion-color-primary);
      color: var(--ion-color-primary-contrast);
      font-weight: 700;
      text-decoration: none;
    }
    /* Visible to keyboard users only, who would otherwise have to tab through all products of a page. */
    a:not(:focus) {
      opacity: 0;
      pointer-events: none;
    }
  `,
  host: { '(keydown.tab)': 'startAtTop($event)' },
})
export class ThemeCorvanaComponent implements ViewWillEnter, ViewDidEnter, ViewWillLeave, ViewDidLeave {
  private readonly navigation = inject(NavController);
  private readonly router = inject(Router);
  private readonly cart = inject(ShoppingCartService);
  private readonly stores = inject(StoreQuestion);
  private readonly history = inject(PageHistory);
  private readonly linkToTabs = viewChild.required<ElementRef<HTMLElement>>('toTabs');
  private readonly outlet = viewChild.required<unknown, ElementRef<HTMLElement>>(IonRouterOutlet, {
    read: ElementRef,
  });

  private isCovered = false;
  protected readonly icons = { apps, home, logInOutline, personCircleOutline, search };
  protected readonly currentRoute = signal<Tab>('home');
  protected readonly userIsAuthenticated = toSignal(
    inject(TokenStorage).changes.pipe(map((token) => token.isValid())),
    { initialValue: false },
  );

  constructor() {
    const staff = inject(StaffEntrance);
    const users = inject(AuthUserService);
    users.userChanges
      .pipe(
        // This component stays alive below the staff's screens. A change of the user must not take staff from there.
        filter(() => !this.router.url.startsWith('/staff')),
        takeUntilDestroyed(),
      )
      .subscribe((user) => void staff.lead(user));
    this.router.events
      .pipe(
        filter((event) => event instanceof NavigationEnd),
        takeUntilDestroyed(),
      )
      .subscribe(({ url }) => this.currentRoute.update((tab) => TABS[url] ?? tab));
    const backButton = inject(PhoneApp).onBackButton(BACK_BUTTON_PRIORITY.noPageLeft, (leaveIt) =>
      this.goBack(leaveIt),
    );
    inject(DestroyRef).onDestroy(() => backButton.unsubscribe());
    this.cart.needToAskForWarehouse
      .pipe(filter(Boolean), takeUntilDestroyed())
      .subscribe(() => this.askUserToSelectWarehouse());
  }

  ionViewWillEnter(): void {
    this.tellPage('ionViewWillEnter');
  }

  ionViewDidEnter(): void {
    this.tellPage('ionViewDidEnter');
    this.isCovered = false;
  }

  ionViewWillLeave(): void {
    this.isCovered = true;
    this.tellPage('ionViewWillLeave');
  }

  ionViewDidLeave(): void {
    this.tellPage('ionViewDidLeave');
  }

  /**
   * When a screen outside the tabs covers or uncovers them, Ionic sends its view events to this component only.
   * Passes them on to the page in the tabs, except for the first visit: Ionic sends those to the page too.
   */
  private tellPage(event: string): void {
    if (!this.isCovered) return;
    const page = this.outlet().nativeElement.querySelector(':scope > .ion-page:not(.ion-page-hidden)');
    page?.dispatchEvent(new CustomEvent(event));
  }

  /** Ionic has moved the focus into a new page, past the link "Ir para o menu": Tab leads to the link first. */
  protected startAtTop(key: Event): void {
    const target = key.target as Element;
    const page = target.closest('.ion-page');
    // A link within the page can move the focus to a heading further down, from where Tab must go on.
    const isTop = target === page || target === page?.querySelector('h1');
    if (!isTop || !target.matches(':focus-visible')) return;
    key.preventDefault();
    this.linkToTabs().nativeElement.focus();
  }

  protected focusTabs(tap: Event, menu: HTMLElement): void {
    tap.preventDefault();
    const tab = menu.querySelector('ion-tab-button.tab-selected');
    tab?.shadowRoot?.querySelector('a')?.focus();
    // The key that has moved the focus here is still down. Ionic's tab would open when it comes up.
    menu.addEventListener('keyup', (key) => key.stopPropagation(), { capture: true, once: true });
  }

  /** A tab begins anew with its first screen. */
  protected open(tap: Event): void {
    const { href } = (tap as CustomEvent<{ href: string }>).detail;
    // On the same page, `navigateRoot` would only take effect at the next navigation, and destroy this page.
    if (this.router.url.split('?')[0] === href) void this.router.navigateByUrl(href);
    else void this.navigation.navigateRoot(href);
  }

  /**
   * Without a page to go back to, the phone's button leads to the first tab; only there does it leave the app. An order
   * that was just placed has one in the history, unknown to Ionic.
   */
  private goBack(leaveIt: () => void): void {
    const tab = TABS[location.pathname];
    if (this.isCovered || tab === 'home' || (!tab && this.history.below)) leaveIt();
    else void this.navigation.navigateRoot('/home');
  }

  private askUserToSelectWarehouse(): void {
    // `needToAskForWarehouse` replays to each new instance, even if the customer has chosen a store since.
    void this.stores.askInTurn(() => !this.cart.hasWarehouse(), { firstPick: true, preventClose: true });
  }
}
