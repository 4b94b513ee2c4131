import { computed, Directive, inject, input, signal, type OnInit } from '@angular/core';
import { first } from 'rxjs';
import type { CartItemModel } from '../../data/models/CartItem.model';
import type { ProductModel } from '../../data/models/Product.model';
import { ShoppingCartService } from '../../data/services/shopping-cart.service';

/** The subtotal of a product's line in the cart. This app doesn't use it. */
@Directive()
export abstract class BaseCartItemSubtotalComponent implements OnInit {
  readonly product = input<ProductModel>();
  readonly cartItem = input<CartItemModel>();

  protected readonly cartService = inject(ShoppingCartService);
  private readonly found = signal<CartItemModel | undefined>(undefined);
  /** The line that the cart held for the product when the component was created, or else the given `cartItem`. */
  readonly line = computed(() => this.found() ?? this.cartItem());
  readonly amountInCart = computed(() => Number(this.found()?.quantity ?? 0));

  ngOnInit(): void {
    const productId = (this.product() ?? this.cartItem()?.product)?.id;
    this.cartService.cartItemsChanges.pipe(first()).subscribe((items) => {
      this.found.set(items.find((item) => item.product && item.product.id === productId));
    });
  }
}
