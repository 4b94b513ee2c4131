import { inject, Injectable } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { ShoppingCartService, type CartModel } from '@qov/plugins/store';
import { NEVER, of, switchMap, type Observable } from 'rxjs';

/** The whole cart for the screens of the checkout. They go on waiting when the customer has to go elsewhere first. */
@Injectable({ providedIn: 'root' })
export class CheckoutCart {
  private readonly cart = inject(ShoppingCartService);
  private readonly navigation = inject(NavController);

  /** A cart that can be bought: without a store or goods the customer is led to the start page. */
  filled(): Observable<CartModel> {
    return this.cart.wholeCart().pipe(
      switchMap((cart) => {
        if (cart.warehouse && cart.items?.length) return of(cart);
        void this.navigation.navigateRoot('/');
        return NEVER;
      }),
    );
  }

  /** The same with its shipping method, on which times, payments and fee depend: without one he chooses it first. */
  shipped(): Observable<CartModel> {
    return this.filled().pipe(
      switchMap((cart) => {
        if (cart.shipping_method) return of(cart);
        void this.navigation.navigateBack('/checkout/select-shipping');
        return NEVER;
      }),
    );
  }
}
