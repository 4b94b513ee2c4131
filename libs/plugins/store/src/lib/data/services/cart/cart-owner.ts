import { inject } from '@angular/core';
import { AuthUserService, TokenStorage } from '@qov/core/services';
import type { UserModel } from '@qov/core/users';
import { of, type Observable } from 'rxjs';
import type { CartModel } from '../../models/Cart.model';
import type { CurrentCart } from './current-cart';

/** Clears the cart's user, and the addresses and the payment that nobody else can order with. */
const NO_OWNER = {
  user: null,
  email: null,
  shipping_address: null,
  billing_address: null,
  payment_method: null,
  payment_method_extra_data: null,
};

/** The signed-in user, and the user that is saved on the current cart. */
export class CartOwner {
  private readonly tokens = inject(TokenStorage);

  readonly userChanges = inject(AuthUserService).userChanges;

  constructor(private readonly cart: CurrentCart) {}

  /** The signed-in user's id; it comes from the token while the user's record is not loaded. */
  get signedInId(): string | undefined {
    const token = this.tokens.get();
    return this.cart.user?.id ?? (token.isValid() ? String(token.payload?.user_id) : undefined);
  }

  /** Puts the user and the e-mail on the cart and saves it. */
  setCartUser(user: UserModel | null): Observable<CartModel> {
    this.cart.user = user;
    return this.cart.change('setCartUser', (turn) => turn.saveWith({ user, email: user?.email ?? null }));
  }

  /** Puts the signed-in user on the cart, so that the order is theirs. */
  giveCartTo(user: UserModel): Observable<CartModel> {
    const email = user.email && { email: user.email };
    return this.cart.change('setCartUser', (turn) => turn.saveWith({ user, ...email }));
  }

  /** Makes the cart like that of a visitor: the next customer who signs in on this phone can take it. */
  giveUpCart(): Observable<unknown> {
    return this.cart.change<unknown>('giveUpCart', (turn) =>
      this.cart.record?.id ? turn.saveFields(NO_OWNER) : of(undefined),
    );
  }

  cartHasUser(): boolean {
    return Boolean(this.cart.record?.user);
  }
}
