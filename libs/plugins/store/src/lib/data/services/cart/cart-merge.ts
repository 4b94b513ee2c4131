import { ifNotFound, whyFailed } from '@qov/core/data';
import { unlessRefused, untilAnswered } from '@qov/core/services';
import type { UserModel } from '@qov/core/users';
import {
  catchError,
  defer,
  EMPTY,
  from,
  map,
  mergeMap,
  of,
  switchMap,
  takeUntil,
  tap,
  throwError,
  toArray,
  type Observable,
} from 'rxjs';
import { CartModel } from '../../models/Cart.model';
import { CartItemModel } from '../../models/CartItem.model';
import { cartItemsQuery } from './cart-fields';
import type { CartOwner } from './cart-owner';
import type { CartReader } from './cart-reader';
import type { CurrentCart } from './current-cart';
import { dropMergeNote, keepMergeNote, storedMergeNote } from './merge-note';

const PARALLEL_SAVES = 4;

/** Merges a visitor's cart with the one that they already have as a customer, when they sign in. */
export class CartMerge {
  /** The outcome of a merge that the customer has not been told of yet. */
  private news?: { refused: string[] };

  constructor(
    private readonly cart: CurrentCart,
    private readonly reader: CartReader,
    private readonly owner: CartOwner,
  ) {
    cart.left.subscribe(() => (this.news = undefined));
  }

  /** Saves the customer on the current cart, after adding the products of their earlier one, which is deleted. */
  giveCartTo(user: UserModel, earlier?: CartModel): Observable<unknown> {
    // If the customer has signed out since the merge began, the cart must not be saved as theirs.
    const give = defer(() => (this.owner.signedInId === user.id ? this.owner.giveCartTo(user) : EMPTY));
    return defer(() => (earlier ? this.takeProducts(earlier) : of(undefined))).pipe(
      untilAnswered(unlessRefused),
      switchMap(() => give.pipe(untilAnswered(unlessRefused))),
      takeUntil(this.cart.left),
      // The earlier cart goes last: only now are its products in another cart that belongs to the customer.
      switchMap(() => (earlier ? this.delete(earlier) : of(undefined))),
      tap(dropMergeNote),
    );
  }

  private takeProducts(earlier: CartModel): Observable<unknown> {
    const take = () =>
      this.linesOf(earlier).pipe(
        switchMap((goods) => {
          const own = this.noteOwnAmounts();
          const isNews = goods.some((line) => line.quantity > amountIn(own, line));
          // The higher amount counts, so that a repetition adds nothing.
          for (const line of goods) line.quantity = Math.max(line.quantity, amountIn(own, line));
          return this.add(goods).pipe(tap((refused) => isNews && (this.news = { refused })));
        }),
        tap(() => {
          keepMergeNote({ cart: this.cart.record!.id });
          this.reader.renewItems();
        }),
      );
    return this.cart.change('takeProducts', take).pipe(
      // If another phone has ordered the earlier cart meanwhile, there is nothing left to merge.
      ifNotFound(() => of(undefined)),
    );
  }

  /** The amounts in the current cart before the merge; the stored ones if an interrupted merge has changed them. */
  private noteOwnAmounts(): Amounts {
    const { id, items = [] } = this.cart.record!;
    const note = storedMergeNote();
    const own = (note?.cart === id && note.own) || amountsOf(items);
    keepMergeNote({ cart: id, own });
    return own;
  }

  /**
   * Saves these products in the current cart, and returns the names of those that the store refuses. The lines are
   * read again after the saves: when a connection breaks, browsers send a new line twice, and the server adds both.
   */
  private add(goods: CartItemModel[], tries = 2): Observable<string[]> {
    return this.linesOf(this.cart.record!).pipe(
      switchMap((held) => {
        const refused = goods
          .filter((line) => amountIn(amountsOf(held), line) < line.quantity)
          .map(({ name }) => name);
        const changed = goods
          .map((line) => this.lineWith(line, held))
          .filter((line) => line.hasDirtyAttributes);
        if (!tries || !changed.length) return of(refused);
        return from(changed).pipe(
          mergeMap((line) => line.save().pipe(catchError(ignoreRefusal)), PARALLEL_SAVES),
          toArray(),
          switchMap(() => this.add(goods, tries - 1)),
        );
      }),
    );
  }

  /** The current cart's line of this product, new where it has none, with the wanted amount. */
  private lineWith(
    { product, quantity, data, customer_notes }: CartItemModel,
    held: CartItemModel[],
  ): CartItemModel {
    const { store, record: cart } = this.cart;
    const line =
      held.find((one) => one.product!.id === product!.id) ??
      store.createRecord(CartItemModel, { product, data, cart });
    line.quantity = quantity;
    line.customer_notes ||= customer_notes;
    return line;
  }

  /** The cart's lines of products. The others are discounts, which the server adds itself. */
  private linesOf({ id }: CartModel): Observable<CartItemModel[]> {
    return this.reader
      .getCartItems(cartItemsQuery(id))
      .pipe(map((result) => result.getModels().filter(({ product }) => product)));
  }

  private delete({ id, token }: CartModel): Observable<unknown> {
    return defer(() => this.cart.store.deleteRecord(CartModel, id)).pipe(
      untilAnswered(unlessRefused),
      // The cart may have become an order before the deletion: `whenGone` looks for that order.
      switchMap(() => this.reader.whenGone(token)),
    );
  }

  /** Whether the customer has yet to be told of a merge. */
  hasNews(): boolean {
    return this.news !== undefined;
  }

  /** Returns the outcome of a merge once. `refused` names products that the store did not take, or not in full. */
  takeNews(): { refused: string[] } | undefined {
    const { news } = this;
    this.news = undefined;
    return news;
  }
}

/**
 * Ignores a refusal for which the server gives a reason, such as too little stock: `add` reads the lines again and
 * finds what is missing. A refusal without a reason, as from a proxy, ends the merge.
 */
function ignoreRefusal(failure: unknown): Observable<undefined> {
  const { isRefused, errors } = whyFailed(failure);
  return isRefused && errors.length ? of(undefined) : throwError(() => failure);
}

/** Amounts by product id. */
type Amounts = Record<string, number>;

const amountsOf = (lines: CartItemModel[]): Amounts =>
  Object.fromEntries(
    lines.flatMap(({ product, quantity }) => (product ? [[product.id, Number(quantity)]] : [])),
  );

const amountIn = (amounts: Amounts, { product }: CartItemModel) => amounts[product!.id] ?? 0;
