import { Component, computed, inject, input, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { BrevaneDataStore, untilAnswered } from '@qov/core/services';
import { InventoryService, nearScreen, ProductModel } from '@qov/plugins/store';
import { map, tap } from 'rxjs';
import { ProductStripComponent } from '../widget-product-slides/product-strip.component';

/** Products of the store that are similar to a given one. */
@Component({
  selector: 'qov-widget-more-like-this',
  imports: [ProductStripComponent],
  template: `<qov-product-strip
    [title]="title()"
    [subtitle]="subtitle()"
    [products]="products()"
    [isFailing]="isFailing()"
  />`,
  styles: `
    :host {
      display: block;
      /* A grey ground: on the white page of a product the white cards would not stand out. */
      background: var(--qov-page);
    }
  `,
  host: { '[attr.title]': 'null', '[style.display]': "products()?.length === 0 ? 'none' : null" },
})
export class WidgetProductMoreLikeThisComponent {
  readonly product_id = input<string>();
  readonly title = input<string>();
  readonly subtitle = input<string>();

  protected readonly isFailing = signal(false);
  private readonly isNear = nearScreen();
  private readonly stock = inject(InventoryService);
  private readonly product = inject(BrevaneDataStore).createRecord(ProductModel);
  private readonly similar = rxResource({
    params: () => (this.isNear() ? this.product_id() : undefined),
    stream: ({ params: id }) =>
      this.product.getMoreLikeThis(id).pipe(
        untilAnswered(undefined, this.isFailing),
        map((result) => result.getModels()),
        tap((products) => this.stock.askTogether(products)),
      ),
  });
  protected readonly products = computed(() => this.similar.value() ?? null);
}
