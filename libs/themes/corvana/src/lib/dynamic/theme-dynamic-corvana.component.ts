import { Component, computed, inject, viewChild, ViewEncapsulation, type OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { CoreDynamicPageLoaderComponent } from '@qov/core/dynamic-page-loader';
import { ShoppingCartService } from '@qov/plugins/store';
import { filter } from 'rxjs';
import { FooterA1Component } from '../components/footer-a1/footer-a1.component';
import { HeaderA1Component } from '../components/header-a1/header-a1.component';
import { LoadingPageComponent } from '../components/loading-page/loading-page.component';
import { WidgetConnectionErrorComponent } from '../components/widget-connection-error/widget-connection-error.component';
import { WidgetNetworkComponent } from '../components/widget-network/widget-network.component';
import { afterLongAbsence, PullToRefreshComponent } from '../kit';
import { CorvanaContentViewer } from './content-viewer.component';

/** A page that staff have written in the CMS: the start page, recipes, whatever has no screen of its own. */
@Component({
  selector: 'theme-corvana',
  imports: [
    CorvanaContentViewer,
    FooterA1Component,
    HeaderA1Component,
    IonContent,
    IonFooter,
    IonHeader,
    LoadingPageComponent,
    PullToRefreshComponent,
    WidgetConnectionErrorComponent,
    WidgetNetworkComponent,
  ],
  encapsulation: ViewEncapsulation.None,
  template: `
    <ion-header>
      <!-- Not in the content: Ionic gives the focus to a heading, and the page would scroll there. -->
      @if (page && !hasHeading()) {
        <h1 class="visually-hidden">{{ page.title }}</h1>
      }
      <qov-header-a1 />
      <!-- Hidden from screen readers, which read the one inside the header. -->
      <qov-widget-network aria-hidden="true" />
    </ion-header>
    <ion-content>
      <qov-pull-to-refresh [refresh]="onRefreshContent" />
      @if (content()) {
        <qov-corvana-content-viewer class="body" [content]="content()" />
        <!-- Shows while the code of the page's components loads; the style sheet hides it afterwards. -->
        <qov-loading-page [loading]="true" />
      } @else if (failed()) {
        <qov-widget-connection-error (connErrAction)="reloadPage()" />
      } @else {
        <qov-loading-page [loading]="loading()" />
      }
    </ion-content>
    <ion-footer><qov-footer-a1 /></ion-footer>
  `,
  styleUrl: './theme-dynamic-corvana.component.css',
})
export class ThemeDynamicCorvanaComponent extends CoreDynamicPageLoaderComponent implements OnInit {
  private readonly cart = inject(ShoppingCartService);

  private readonly viewer = viewChild(CorvanaContentViewer);

  protected readonly hasHeading = computed(() => /<h1\b/i.test(this.content()));

  protected readonly onRefreshContent = () => Promise.all([this.reloadPage(), this.viewer()?.renew()]);

  constructor() {
    super();
    afterLongAbsence(() => void this.onRefreshContent());
  }

  ngOnInit(): void {
    this.cart.cartWarehouseChanged
      .pipe(filter(Boolean), takeUntilDestroyed(this.destroyRef))
      .subscribe(() => {
        // `cartWarehouseChanged` replays its latest value, but a page loaded since that change is up to date.
        if (!this.pages.isCurrent(this.address, this.page)) void this.reloadPage();
      });
  }
}
