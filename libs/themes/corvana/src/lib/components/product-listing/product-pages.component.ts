import { Component, computed, effect, ElementRef, inject, input } from '@angular/core';
import { LoadedComponent, MoreComponent } from '../../kit';
import type { ProductList } from './product-list';
import { ProductListingComponent } from './product-listing.component';

export const COUNTED_PRODUCTS = { '=0': 'Nenhum Produto', '=1': '# Produto', other: '# Produtos' };

/** A list of products in every state: on its way, failed, empty, and page after page as the customer scrolls. */
@Component({
  selector: 'qov-product-pages',
  imports: [LoadedComponent, MoreComponent, ProductListingComponent],
  template: `
    @let products = of().products;
    @if (isListed()) {
      <!-- One listing for placeholders and products: its sort button keeps the focus while products load. -->
      <qov-product-listing
        [totalProductsCount]="products.count()"
        [titlePluralMap]="titlePluralMap()"
        [products]="products.hasValue() ? products.value() : []"
        [sorting]="of().sorting()"
        [firstLoadingProduct]="!products.hasValue()"
        (sortOption)="of().sortBy($event)"
      >
        @if (products.hasValue()) {
          <qov-more [of]="products" text="Carregando mais produtos..." />
        }
      </qov-product-listing>
    } @else {
      <qov-loaded [of]="products" [empty]="empty() ?? titlePluralMap()['=0']">
        <ng-container ngProjectAs="[emptyAction]"><ng-content /></ng-container>
        <ng-template #content />
      </qov-loaded>
    }
  `,
})
export class ProductPagesComponent {
  readonly of = input.required<ProductList>();
  /** The words for "=0", "=1" and "other" products; "#" stands for the count. */
  readonly titlePluralMap = input(COUNTED_PRODUCTS);
  /** The text for an empty list in place of its count. The content can then add a button. */
  readonly empty = input<string>();

  protected readonly isListed = computed(() => {
    const { products } = this.of();
    return products.hasValue() ? products.value().length > 0 : !products.error();
  });

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // Scroll to the top for another list, however far down the customer was in the former one.
    effect(() => {
      if (!this.of().products.hasValue()) void host.closest('ion-content')?.scrollToTop();
    });
  }
}
