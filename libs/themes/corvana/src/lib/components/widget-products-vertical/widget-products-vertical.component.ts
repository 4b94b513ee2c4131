import { Component, computed, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonRouterLink } from '@ionic/angular/ion-router-link';
import { StoreWidget } from '@qov/plugins/store';
import { ProductGridComponent } from './product-grid.component';
import { PROMOTION_FILTERS } from './promotion-filters';

/** Four products, or four offers of one kind, with a link to all of them. */
@Component({
  selector: 'qov-widget-products-vertical',
  imports: [IonButton, IonRouterLink, ProductGridComponent, RouterLink],
  template: `
    <qov-product-grid [products]="products()" [isFailing]="isFailing()">
      <ion-button fill="outline" [routerLink]="baseCatalogUrl" [queryParams]="{ p: promoLink() }"
        >Ver Todas</ion-button
      >
    </qov-product-grid>
  `,
  styles: `
    :host {
      display: block;
    }
    ion-button {
      margin-block: 12px;
    }
  `,
})
export class WidgetProductsVerticalComponent extends StoreWidget {
  readonly promotion = input('');

  protected readonly promoLink = computed(() =>
    PROMOTION_FILTERS.has(this.promotion()) ? this.promotion() : undefined,
  );
  protected readonly products = this.listOfStore(() =>
    this.readWellStocked(4, PROMOTION_FILTERS.get(this.promotion())),
  );
}
