import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import type { ProductModel } from '@qov/plugins/store';
import { addIcons } from 'ionicons';
import { close } from 'ionicons/icons';
import { Dialogs } from '../../kit';
import { PictureSlidesComponent } from '../product-slide-image/picture-slides.component';
import { picturesOf } from '../product-slide-image/pictures';
import { WidgetNetworkComponent } from '../widget-network/widget-network.component';

/** A product's pictures as large as the phone, beginning with the one that was tapped. */
@Component({
  selector: 'qov-product-slide-image-fullscreen',
  imports: [
    IonButton,
    IonButtons,
    IonContent,
    IonFooter,
    IonHeader,
    IonIcon,
    IonToolbar,
    PictureSlidesComponent,
    WidgetNetworkComponent,
  ],
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-buttons slot="start">
          <ion-button aria-label="Fechar" (click)="closeBack()">
            <ion-icon slot="icon-only" name="close" aria-hidden="true" />
          </ion-button>
        </ion-buttons>
        <span slot="end" class="muted">({{ pictureIndex() }}/{{ imgArray().length }})</span>
      </ion-toolbar>
      <qov-widget-network />
    </ion-header>
    <ion-content class="white" [scrollY]="false">
      <qov-picture-slides [pictures]="imgArray()" [start]="initIndex()" (changeIndex)="changeIndex($event)" />
    </ion-content>
    <ion-footer>{{ product().name }}</ion-footer>
  `,
  styles: `
    ion-header {
      border: 0;
    }
    span {
      padding-inline: var(--qov-space-4);
    }
    qov-picture-slides {
      display: grid;
      place-items: center;
      height: 100%;
      --slide-height: min(100%, 85vh);
    }
    ion-footer {
      padding: var(--qov-space-3) var(--qov-space-4)
        calc(var(--qov-space-5) + var(--ion-safe-area-bottom, 0px));
      text-align: center;
      text-wrap: balance;
    }
  `,
})
export class ProductSlideImageFullscreenComponent {
  private readonly dialogs = inject(Dialogs);

  readonly product = input.required<ProductModel>();
  readonly initIndex = input(0);

  protected readonly imgArray = computed(() => picturesOf(this.product()));
  /** Counted from 1. */
  protected readonly pictureIndex = linkedSignal(() => this.initIndex() + 1);

  constructor() {
    addIcons({ close });
  }

  protected changeIndex(index: number): void {
    this.pictureIndex.set(index + 1);
  }

  protected async closeBack(): Promise<void> {
    await this.dialogs.close();
  }
}
