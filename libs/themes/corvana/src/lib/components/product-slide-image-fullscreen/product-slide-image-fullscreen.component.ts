import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import type { ProductModel } from '@qov/plugins/store';
import { CloseButtonComponent, Dialogs } from '../../kit';
import { PictureSlidesComponent } from '../product-slide-image/picture-slides.component';
import { picturesOf } from '../product-slide-image/pictures';
import { WidgetNetworkComponent } from '../widget-network/widget-network.component';

/** A product's pictures as large as the phone, beginning with the one that was tapped. */
@Component({
  selector: 'qov-product-slide-image-fullscreen',
  imports: [
    CloseButtonComponent,
    IonContent,
    IonFooter,
    IonHeader,
    IonToolbar,
    PictureSlidesComponent,
    WidgetNetworkComponent,
  ],
  template: `
    <ion-header>
      <ion-toolbar>
        <qov-close-button slot="start" (click)="closeBack()" />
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
      place-items: center stretch;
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

  protected changeIndex(index: number): void {
    this.pictureIndex.set(index + 1);
  }

  protected async closeBack(): Promise<void> {
    await this.dialogs.close();
  }
}
