import type { ModelClass } from '@qov/core/data';
import {
  catchError,
  concat,
  defer,
  EMPTY,
  ignoreElements,
  map,
  of,
  switchMap,
  tap,
  throwError,
  timer,
  type Observable,
} from 'rxjs';
import { CartItemModel } from '../../models/CartItem.model';
import { CartModel } from '../../models/Cart.model';
import type { ProductModel } from '../../models/Product.model';
import { ITEM_PRICE_FIELDS } from './cart-fields';
import { CartRecord, isGone, wasNotAnswered } from './cart-record';

/** The answer to a change of a line: the line, or nothing when it was taken out. */
export type LineChange = Observable<CartItemModel | undefined>;

/** What lies in the cart. Every amount is the server's. */
export abstract class CartLines extends CartRecord {
  protected _cartUnitCount?: number;

  constructor() {
    super();
    this.cartItemsChanges.subscribe(() => this.recalculateCartUnitCount());
  }

  addToCart(
    product: ProductModel,
    qty = 1,
    data: Record<string, unknown> = {},
    updateCart = false,
    customer_notes?: string | null,
  ): Observable<CartItemModel> {
    return this.changeLines('addToCart', () =>
      this.savedCart().pipe(
        switchMap((cart) => {
          const line = this.lineOf(product.id);
          if (line) return this.saveQuantity(line, Number(line.quantity) + qty, updateCart);
          const notes = customer_notes ? { customer_notes } : {};
          const item = this.store.createRecord(CartItemModel, {
            quantity: qty,
            data,
            product,
            cart,
            ...notes,
          });
          return item.save().pipe(tap((saved) => this.showChanged(saved, updateCart)));
        }),
      ),
    );
  }

  increaseProductQty(item: CartItemModel, qty = 1, updateCart = false): Observable<CartItemModel> {
    return this.changeLines('increaseProductQty', () => {
      const line = this.currentLine(item);
      return this.saveQuantity(line, Number(line.quantity) + qty, updateCart);
    });
  }

  reduceProductQty(item: CartItemModel, qty = 1, updateCart = false): LineChange {
    return this.changeLines('reduceProductQty', () => {
      const line = this.currentLine(item);
      const left = Number(line.quantity) - qty;
      return left > 0 ? this.saveQuantity(line, left, updateCart) : this.remove(line, updateCart);
    });
  }

  removeFromCart(item: CartItemModel, updateCart = false): LineChange {
    return this.changeLines('removeFromCart', () => this.remove(this.currentLine(item), updateCart));
  }

  private changeLines<T>(operation: string, work: () => Observable<T>): Observable<T> {
    return this.queue.change(() =>
      concat(this.makeSure(), defer(work)).pipe(
        catchError((failure: unknown) => {
          if (wasNotAnswered(failure) || isGone(failure)) {
            this.areLinesInDoubt = true;
            this.loadItems();
          }
          return throwError(() => failure);
        }),
        this.reporting(operation),
      ),
    );
  }

  /** Reads the lines before a change when they are not known: else a tap could double what the server has. */
  private makeSure(): Observable<never> {
    const areKnown = () => this._cart?.items && !this.areLinesInDoubt;
    return defer(() => (areKnown() ? EMPTY : this.getCartItems())).pipe(
      tap((result) => this.takeItems(result)),
      ignoreElements(),
    );
  }

  private saveQuantity(
    line: CartItemModel,
    quantity: number,
    updateCart: boolean,
  ): Observable<CartItemModel> {
    const before = line.quantity;
    line.quantity = quantity;
    return line.save().pipe(
      tap({
        next: (saved) => this.showChanged(saved, updateCart),
        error: () => (line.quantity = before),
      }),
    );
  }

  private remove(line: CartItemModel, updateCart: boolean): Observable<undefined> {
    return this.delete(CartItemModel, line.id).pipe(
      map(() => {
        const cart = this._cart!;
        cart.items = cart.items?.filter((item) => item.id !== line.id);
        this.publishCart();
        this.publishItems();
        if (updateCart) this.reload();
        return undefined;
      }),
    );
  }

  /** What an earlier try or another phone has deleted is gone all the same. */
  private delete(model: ModelClass, id: string): Observable<void> {
    return this.store
      .deleteRecord(model, id)
      .pipe(catchError((failure: unknown) => (isGone(failure) ? of(undefined) : throwError(() => failure))));
  }

  private showChanged(item: CartItemModel, updateCart: boolean): void {
    this.updateCartItem(item);
    if (!updateCart) return;
    this.updateCartItemFromDatabase(item);
    this.reload();
  }

  /** Reads a line's prices again. */
  updateCartItemFromDatabase(item: CartItemModel): void {
    const query = { fields: ITEM_PRICE_FIELDS.join(',') };
    this.queue
      .read(() => this.store.findRecord(CartItemModel, item.id, query))
      .subscribe({
        next: (answer) => {
          item.takeOver(
            answer,
            ITEM_PRICE_FIELDS.filter((field) => field !== 'id'),
          );
          if (this._cart?.items?.some(({ id }) => id === item.id)) this.updateCartItem(item);
        },
        error: () => undefined,
      });
  }

  /** Puts a line into the list, in the place of the product's former one. */
  updateCartItem(item: CartItemModel): void {
    const cart = this._cart;
    if (!cart) return;
    const items = cart.items ?? [];
    const former = item.product && this.lineOf(item.product.id);
    cart.items = former ? items.map((line) => (line === former ? item : line)) : [...items, item];
    this.publishCart();
    this.publishItems();
  }

  private lineOf(productId: string): CartItemModel | undefined {
    return this._cart?.items?.find((item) => item.product?.id === productId);
  }

  /** The line as the list holds it now: a reload replaces the objects that screens hold. */
  private currentLine(item: CartItemModel): CartItemModel {
    return (item.product && this.lineOf(item.product.id)) ?? item;
  }

  recalculateCartUnitCount(): void {
    const products = (this._cart?.items ?? []).filter((item) => item.product);
    this._cartUnitCount = sum(products, (item) => (item.unit_type === 'by_weight' ? 1 : item.quantity));
  }

  getUnitCount(): number | undefined {
    return this._cartUnitCount;
  }

  getTotalItemsQty(): number {
    return sum(this._cart?.items, (item) => item.quantity);
  }

  getTotalDiscount(): number {
    return sum(this._cart?.items, (item) => item.discount);
  }

  isEmptyCart(): boolean {
    return !this._cart?.items?.length;
  }

  /** Applies a voucher; the empty text takes it off. */
  applyVoucher(voucher_code: string): Observable<CartModel> {
    return this.queue.change(() =>
      this.savedCart().pipe(
        switchMap(() => this.saveFields({ voucher_code }, { fields: 'id,voucher_code' })),
        tap({ next: () => this.publishCart(), finalize: () => this.reload() }),
        this.reporting('applyVoucher'),
      ),
    );
  }

  /** Deletes the cart; a new one with the same store, shipping and addresses follows. */
  cleanCart(): Observable<true> {
    return this.queue.change(() => {
      this.cancelDeadline();
      const cart = this._cart;
      const deleted = cart?.id ? this.delete(CartModel, cart.id) : of(undefined);
      return deleted.pipe(
        switchMap(() => this.startAnew(cart)),
        map(() => true as const),
      );
    });
  }

  /** Leaves a cart that is done with for a new one that keeps the customer's store, shipping and addresses. */
  protected startAnew(previous?: CartModel): Observable<CartModel> {
    return timer(100).pipe(
      switchMap(() => {
        this.deleteCartCookie();
        return this.createCart(previous);
      }),
    );
  }

  protected abstract cancelDeadline(): void;

  updateCartPrices(): Observable<CartModel> {
    const cart = this._cart;
    if (!cart?.token) return cart ? of(cart) : EMPTY;
    return this.queue
      .read(() => this.findByToken(cart.token, { fields: 'total,subtotal' }))
      .pipe(tap((answer) => cart.takeOver(answer, ['total', 'subtotal'])));
  }
}

function sum(items: CartItemModel[] | undefined, amount: (item: CartItemModel) => unknown): number {
  return (items ?? []).reduce((total, item) => total + Number(amount(item) ?? 0), 0);
}
