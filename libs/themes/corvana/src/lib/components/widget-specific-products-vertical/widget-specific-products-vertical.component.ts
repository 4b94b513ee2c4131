import { Component, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonRouterLink } from '@ionic/angular/ion-router-link';
import { StoreWidget } from '@qov/plugins/store';
import { ProductGridComponent } from '../widget-products-vertical/product-grid.component';

/** Trims each entry, because staff break long lists into lines. */
const entriesOf = (list: string) => list.split(',').map((entry) => entry.trim());

/** The products that staff have listed, as far as the store has them. Without a list, its first eight. */
@Component({
  selector: 'qov-widget-specific-products-vertical',
  imports: [IonButton, IonRouterLink, ProductGridComponent, RouterLink],
  template: `
    <qov-product-grid [products]="products()" [isFailing]="isFailing()">
      @if (button_label() && button_destination()) {
        <ion-button fill="outline" [routerLink]="button_destination()">{{ button_label() }}</ion-button>
      }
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
export class WidgetSpecificProductsVerticalComponent extends StoreWidget {
  readonly skus = input('');
  readonly ids = input('');
  readonly button_label = input('');
  readonly button_destination = input('');

  protected readonly products = this.listOfStore(() => {
    const field = this.skus() ? 'sku__in' : 'id__in';
    const list = this.skus() || this.ids();
    if (!list) return this.readProducts(8, null);
    const entries = entriesOf(list);
    return this.readProducts(entries.length, { [field]: entries.join(',') });
  });
}
