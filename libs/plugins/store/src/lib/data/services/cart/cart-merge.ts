import type { ErrorResponse } from '@qov/core/data';
import { isPassing, isRefusal, untilAnswered } from '@qov/core/services';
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
import { isUnknown } from './cart-failures';
import { cartItemsQuery } from './cart-fields';
import type { CartOwner } from './cart-owner';
import type { CartReader } from './cart-reader';
import type { CurrentCart } from './current-cart';
import { dropMergeNote, keepMergeNote, storedMergeNote } from './merge-note';

/** How many lines are saved at a time. */
const AT_ONCE = 4;

/** Makes one cart of a visitor's and the one that the same person has as a customer. */
export class CartMerge {
  /** What the customer has not been told yet. */
  private news?: { refused: string[] };

  constructor(
    private readonly cart: CurrentCart,
    private readonly reader: CartReader,
    private readonly owner: CartOwner,
  ) {}

  /** Gives the current cart to the customer, with the products of their earlier one, which ends. */
  giveCartTo(user: UserModel, earlier?: CartModel): Observable<unknown> {
    // Meanwhile they may have signed out.
    const give = defer(() => (this.owner.signedInId === user.id ? this.owner.giveCartTo(user) : EMPTY));
    return defer(() => (earlier ? this.takeProducts(earlier) : of(undefined))).pipe(
      untilAnswered(isPassing),
      switchMap(() => give.pipe(untilAnswered(isPassing))),
      takeUntil(this.cart.left),
      // Only now, when a restart finds the products in the customer's own cart.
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
      // Another phone may have ordered the earlier cart meanwhile.
      catchError((failure: unknown) => (isUnknown(failure) ? of(undefined) : throwError(() => failure))),
    );
  }

  /** The amounts in the current cart before the merge, which an earlier try may have begun. */
  private noteOwnAmounts(): Amounts {
    const { id, items = [] } = this.cart.record!;
    const note = storedMergeNote();
    const own = (note?.cart === id && note.own) || amountsOf(items);
    keepMergeNote({ cart: id, own });
    return own;
  }

  /**
   * Has the current cart hold these goods. Answers the names of those that the store refuses. What it holds is read
   * after the saves: where a connection breaks, browsers send a new line twice, and the server adds both up.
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
          mergeMap((line) => line.save().pipe(catchError(passOver)), AT_ONCE),
          toArray(),
          switchMap(() => this.add(goods, tries - 1)),
        );
      }),
    );
  }

  /** The line of a product in the current cart, changed to what is wanted. */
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

  /** Without discounts, which are the server's. */
  private linesOf({ id }: CartModel): Observable<CartItemModel[]> {
    return this.reader
      .getCartItems(cartItemsQuery(id))
      .pipe(map((result) => result.getModels().filter(({ product }) => product)));
  }

  private delete({ id, token }: CartModel): Observable<unknown> {
    return defer(() => this.cart.store.deleteRecord(CartModel, id)).pipe(
      untilAnswered(isPassing),
      // It may have become an order before that.
      switchMap(() => this.reader.whenGone(token)),
    );
  }

  /** Whether the customer has yet to be told of a merge. */
  hasNews(): boolean {
    return this.news !== undefined;
  }

  /** For whoever tells them: the names of products that the store did not take, or not in full. */
  takeNews(): { refused: string[] } | undefined {
    const { news } = this;
    this.news = undefined;
    return news;
  }
}

/** Refusals by the store show in the merged cart itself. Refusals from elsewhere give no reason. */
const passOver = (failure: unknown) =>
  isRefusal(failure) && (failure as ErrorResponse).errors.length ? of(undefined) : throwError(() => failure);

/** By product. */
type Amounts = Record<string, number>;

const amountsOf = (lines: CartItemModel[]): Amounts =>
  Object.fromEntries(
    lines.flatMap(({ product, quantity }) => (product ? [[product.id, Number(quantity)]] : [])),
  );

const amountIn = (amounts: Amounts, { product }: CartItemModel) => amounts[product!.id] ?? 0;
