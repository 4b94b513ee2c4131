/*
 * Chooses the top bar's content from the URL and two inputs. A title wins over the logo; without a
 * title, the logo and the store appear only if `back` is empty. The URL is read once, on creation,
 * and the fields derive from each other from top to bottom: `path`, then `isCdash`, then the
 * default of `back`, so their order must stay.
 */
import { Component, inject, input, signal } from '@angular/core';
import { Router } from '@angular/router';
import { IonBackButton } from '@ionic/angular/ion-back-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { NavController } from '@ionic/angular/nav-controller';
import { CoreSharedLogoLinkDirective } from '@qov/core/shared';
import { PageHistory } from '../../kit';
import { ToolbarShippingInfoComponent } from '../toolbar-shipping-info/toolbar-shipping-info.component';
import { WidgetNetworkComponent } from '../widget-network/widget-network.component';

/** The top bar of a page: its title, or the shop's logo and the chosen store. Belongs into the page's `ion-header`. */
@Component({
  selector: 'qov-header-a1',
  imports: [
    CoreSharedLogoLinkDirective,
    IonBackButton,
    IonButtons,
    IonToolbar,
    ToolbarShippingInfoComponent,
    WidgetNetworkComponent,
  ],
  template: `
    <ion-toolbar>
      @if (!isHome()) {
        <ion-buttons slot="start">
          <ion-back-button
            aria-label="Voltar"
            [text]="back() ? 'Voltar' : ''"
            [defaultHref]="back() && (below ?? back())"
          />
        </ion-buttons>
      }
      @if (logo_title()) {
        <h1>{{ logo_title() }}</h1>
      } @else if (!back()) {
        <div class="shop">
          <button type="button" aria-label="Ir para o início" (click)="goToHome()">
            <img logoLink="light" alt="" />
          </button>
          <qov-toolbar-shipping-info />
        </div>
      }
    </ion-toolbar>
    <ng-content />
    <qov-widget-network />
  `,
  styles: `
    :host {
      display: block;
    }
    .shop {
      display: flex;
      align-items: center;
      gap: var(--qov-space-2);
      padding-inline: var(--qov-space-4);
    }
    h1 {
      padding-inline-start: var(--qov-space-4);
    }
    /* Narrows the gap that the title's padding leaves after the button. */
    ion-back-button {
      margin-inline-end: calc(-1 * var(--qov-space-2));
    }
    button {
      flex: none;
      min-width: 44px;
      max-width: min(12%, 150px);
      height: 44px;
    }
    img {
      display: block;
      height: 38px;
      object-fit: contain;
    }
    qov-toolbar-shipping-info {
      flex: 1;
    }
  `,
})
export class HeaderA1Component {
  private readonly navigation = inject(NavController);
  /**
   * Drops the query and the fragment, so '/home?x=1' still counts as '/home' below. `split`
   * returns at least one element, which justifies the `!`.
   */
  private readonly path = inject(Router).url.split(/[?#]/)[0]!;

  /**
   * The closing slash matters: '/cdash/order-details/7' matches and gets '/cdash' as its way back,
   * while '/cdash' itself doesn't match.
   */
  protected readonly isCdash = this.path.includes('/cdash/');

  readonly logo_title = input('');
  /** Where "Voltar" leads from the first page. Pages without it have the shop's logo, and an arrow that hides then. */
  readonly back = input(this.isCdash ? '/cdash' : undefined);

  /**
   * Preferred over `back` as the back button's default target, but the template uses it only where
   * `back` is set.
   */
  protected readonly below = inject(PageHistory).below;
  /**
   * A signal, since `path` doesn't follow later navigation: `goToHome` has to set it by hand.
   */
  protected readonly isHome = signal(['/', '/home'].includes(this.path));

  protected async goToHome(): Promise<void> {
    // Set before the navigation starts, so the back button is removed without waiting for it to
    // finish.
    this.isHome.set(true);
    await this.navigation.navigateRoot('/');
  }
}
