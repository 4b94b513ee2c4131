import { NgTemplateOutlet } from '@angular/common';
import {
  booleanAttribute,
  Component,
  contentChild,
  DestroyRef,
  inject,
  input,
  type TemplateRef,
} from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonBackButton } from '@ionic/angular/ion-back-button';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonRouterLink } from '@ionic/angular/ion-router-link';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { NavController } from '@ionic/angular/nav-controller';
import { BACK_BUTTON_PRIORITY, PhoneApp } from '@qov/core/services';
import { arrowBack } from 'ionicons/icons';
import { WidgetNetworkComponent } from '../../../components/widget-network/widget-network.component';
import { WidgetSpeedometerComponent } from '../../../components/widget-speedometer/widget-speedometer.component';

/** The header of a staff page: the back button, the title and the quality of the connection. */
@Component({
  selector: 'qov-staff-header',
  imports: [
    IonBackButton,
    IonButton,
    IonButtons,
    IonHeader,
    IonIcon,
    IonRouterLink,
    IonToolbar,
    NgTemplateOutlet,
    RouterLink,
    WidgetNetworkComponent,
    WidgetSpeedometerComponent,
  ],
  template: `
    <ion-header>
      <ion-toolbar>
        @if (back(); as address) {
          <ion-buttons slot="start">
            @if (isStart()) {
              <ion-button aria-label="Voltar" routerDirection="back" [routerLink]="address">
                <ion-icon slot="start" [icon]="icons.arrowBack" />
                <span>Voltar</span>
              </ion-button>
            } @else {
              <ion-back-button text="Voltar" [defaultHref]="address" />
            }
          </ion-buttons>
        }
        <h1>{{ heading() }}</h1>
        <ion-buttons slot="end">
          <ng-content />
          @if (!below()) {
            <qov-widget-speedometer />
          }
          <ng-content select="[atEnd]" />
        </ion-buttons>
      </ion-toolbar>
      @if (below(); as below) {
        <ion-toolbar>
          <ng-container [ngTemplateOutlet]="below" />
          <ion-buttons slot="end"><qov-widget-speedometer /></ion-buttons>
        </ion-toolbar>
      }
      <qov-widget-network />
    </ion-header>
  `,
  styles: `
    :host {
      display: contents;
    }
    h1 {
      font-size: min(var(--qov-text-l), 6.2vw);
    }
    /* As with the other pages' back button, the arrow alone leaves room for the title in large print. */
    @container app (width < 20rem) {
      ion-button span {
        display: none;
      }
    }
  `,
})
export class StaffHeaderComponent {
  readonly heading = input.required<string>();
  /** Target of "Voltar" when no earlier page is open. Null hides the button: the work has to be finished first. */
  readonly back = input<string | null>('/staff/dashboard');
  /** For the first page of a kind of work: "Voltar" always leads to `back`, whatever page was open before. */
  readonly isStart = input(false, { transform: booleanAttribute });

  /** A second toolbar, for filters: `<ng-template #below>`. */
  protected readonly below = contentChild<TemplateRef<unknown>>('below');

  protected readonly icons = { arrowBack };

  constructor() {
    const navigation = inject(NavController);
    // After a restart of the app no earlier page is open: the phone's back button then acts like "Voltar".
    const backButton = inject(PhoneApp).onBackButton(BACK_BUTTON_PRIORITY.noPageLeft, (leaveIt) => {
      const address = this.back();
      // The URL is already the target while the page is being left: a second navigation is not needed.
      if (address && address !== location.pathname) void navigation.navigateBack(address);
      else leaveIt();
    });
    inject(DestroyRef).onDestroy(() => backButton.unsubscribe());
  }
}
