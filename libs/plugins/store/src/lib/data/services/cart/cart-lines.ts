import { unlessRefused, untilAnswered } from '@qov/core/services';
import {
  AsyncSubject,
  catchError,
  concat,
  defer,
  EMPTY,
  finalize,
  first,
  ignoreElements,
  map,
  of,
  race,
  startWith,
  switchMap,
  tap,
  throwError,
  timer,
  type Observable,
} from 'rxjs';
import { ErrorResponse, isCountedInPortions, whyFailed } from '@qov/core/data';
import { CartModel } from '../../models/Cart.model';
import { CartItemModel } from '../../models/CartItem.model';
import { ProductModel } from '../../models/Product.model';
import { ITEM_PRICE_FIELDS } from './cart-fields';
import type { CartReader } from './cart-reader';
import type { CartTurn } from './cart-turn';
import type { CurrentCart } from './current-cart';

/** How long the buttons of a product wait for the lines before they show those that the phone has. */
const LINES_TIMEOUT_MS = 3000;

/** The answer to a change of a line: the line, or nothing when it was taken out. */
export type LineChange = Observable<CartItemModel | undefined>;

/** The lines of the cart, with the amounts that the server answers. */
export class CartLines {
  private unitCount?: number;

  constructor(
    private readonly cart: CurrentCart,
    private readonly reader: CartReader,
  ) {
    cart.itemsChanges.subscribe((items) => {
      this.recalculateCartUnitCount();
      for (const item of items.filter(({ id }) => this.cart.unsentNotes.has(id)))
        item.customer_notes = this.cart.unsentNotes.get(item.id)!.text;
    });
    cart.left.subscribe(() => cart.unsentNotes.clear());
  }

  addToCart(
    product: ProductModel,
    qty = 1,
    data: Record<string, unknown> = {},
    updateCart = false,
    customer_notes?: string | null,
  ): Observable<CartItemModel> {
    const add = (turn: CartTurn) =>
      turn.saved().pipe(
        switchMap((cart) => {
          const line = this.lineOf(product.id);
          if (line) return this.saveQuantity(line, Number(line.quantity) + qty, updateCart);
          const notes = customer_notes ? { customer_notes } : {};
          // Not the current cart's record: the answer writes the server's store into this one, for `save` to compare.
          const holder = this.cart.store.createRecord(CartModel, { id: cart.id });
          const item = { quantity: qty, data, product, cart: holder, ...notes };
          return this.create(this.cart.store.createRecord(CartItemModel, item), updateCart);
        }),
      );
    return this.change('addToCart', product, add, { isPurchase: true });
  }

  private create(item: CartItemModel, updateCart: boolean): Observable<CartItemModel> {
    const wanted = Number(item.quantity);
    return this.save(item).pipe(
      switchMap((saved) => {
        this.showChanged(saved, updateCart);
        // When a connection breaks, the browser may send the new line twice, and the server adds up both quantities.
        // Any other surplus was put in on another phone or in another tab, and stays.
        return Number(saved.quantity) === 2 * wanted
          ? this.saveQuantity(saved, wanted, updateCart)
          : of(saved);
      }),
    );
  }

  increaseProductQty(item: CartItemModel, qty = 1, updateCart = false): Observable<CartItemModel> {
    return this.change('increaseProductQty', item.product, () => {
      const line = this.currentLine(item);
      return this.saveQuantity(line, Number(line.quantity) + qty, updateCart);
    });
  }

  reduceProductQty(item: CartItemModel, qty = 1, updateCart = false): LineChange {
    return this.change('reduceProductQty', item.product, () => {
      const line = this.currentLine(item);
      const left = Number(line.quantity) - qty;
      return left > 0 ? this.saveQuantity(line, left, updateCart) : this.remove(line, updateCart);
    });
  }

  removeFromCart(item: CartItemModel, updateCart = false): LineChange {
    const remove = () => this.remove(this.currentLine(item), updateCart);
    return this.change('removeFromCart', item.product, remove, { isRemoval: true });
  }

  /**
   * Writes the customer's note on a line: shown at once, and sent again until the server answers. If it is refused, the
   * line shows its former note: with the refused one, the server would refuse the next change of the amount, too.
   */
  writeNotes(item: CartItemModel, notes: string): Observable<CartItemModel> {
    const written = new AsyncSubject<CartItemModel>();
    const unsent = { text: notes };
    const isWanted = () => this.cart.unsentNotes.get(item.id) === unsent;
    this.cart.unsentNotes.set(item.id, unsent);
    item.customer_notes = notes;
    // As a record of its own, the note is sent also if the shown line had it before: the server may have got another one
    // since, whose answer was lost.
    const write = () =>
      this.cart.store
        .createRecord(CartItemModel, { id: item.id, customer_notes: notes })
        .save()
        .pipe(tap((saved) => isWanted() && this.heldLine(item)?.takeOver(saved, ['customer_notes'])));
    const change = () => this.cart.change('writeNotes', write, { part: `notes ${item.id}` });
    defer(() => (isWanted() ? change() : EMPTY))
      .pipe(
        untilAnswered((failure) => unlessRefused(failure) && isWanted()),
        tap({
          error: () => {
            if (isWanted()) this.heldLine(item)?.discardChanges();
            // The server may hold an earlier note, whose answer was lost.
            this.reader.loadItems();
          },
        }),
        finalize(() => isWanted() && this.cart.unsentNotes.delete(item.id)),
      )
      .subscribe(written);
    return written.asObservable();
  }

  /**
   * Sends all taps now. Emits true once the cart holds what the buttons show, or false if a change fails or the cart turns
   * out to hold something else.
   */
  settleAmounts(): Observable<boolean> {
    return this.reader.linesRead.pipe(
      startWith(true),
      switchMap((isAsShown) => (isAsShown ? this.cart.wanted.settle() : of(false))),
      first((isAsShown) => !isAsShown || !this.reader.areLinesInDoubt),
    );
  }

  private change<T>(
    operation: string,
    product: ProductModel | null | undefined,
    work: (turn: CartTurn) => Observable<T>,
    kind: { isPurchase?: boolean; isRemoval?: boolean } = {},
  ): Observable<T> {
    const change = (turn: CartTurn) =>
      concat(
        this.readUnknownLines(),
        defer(() => work(turn)),
      ).pipe(
        catchError((failure: unknown) => {
          const { leavesDoubt, isNotFound } = whyFailed(failure);
          if (leavesDoubt || isNotFound) this.reader.renewItems();
          return throwError(() => failure);
        }),
      );
    return this.cart.change(operation, change, { part: product?.id, ...kind }).pipe(
      catchError((failure: unknown) => {
        const why = whyFailed(failure);
        if (why.leavesDoubt) return this.failAfterRead(failure);
        throw why.isNotFound && !kind.isPurchase && !why.is('cart_gone') ? goneLine(failure) : failure;
      }),
    );
  }

  /** After a lost answer, fails once the lines are read again: they show the caller whether the change was made. */
  private failAfterRead(failure: unknown): Observable<never> {
    return race(this.reader.linesRead, timer(LINES_TIMEOUT_MS)).pipe(
      first(),
      switchMap(() => throwError(() => failure)),
    );
  }

  /** Reads missing or possibly outdated lines before a change: else a tap could double what the server has. */
  private readUnknownLines(): Observable<never> {
    const areKnown = () => this.cart.record?.items && !this.reader.areLinesInDoubt;
    return defer(() => (areKnown() ? EMPTY : this.reader.getCartItems())).pipe(
      tap((result) => this.reader.takeItems(result)),
      ignoreElements(),
    );
  }

  /** Saves a line. If the answer shows that another phone has changed the cart's store, the cart is read again. */
  private save(line: CartItemModel): Observable<CartItemModel> {
    const fields = { Cart: 'warehouse' };
    // Of a late product, the app knows only the id: the answer brings the rest.
    const query = line.product?.name
      ? { include: 'cart', fields }
      : {
          include: 'cart,product,product.inventory',
          fields: { ...fields, Product: ProductModel.BASE_FIELDS_MARKET },
        };
    return line.save(query).pipe(
      tap(({ cart }) => {
        const store = cart?.warehouse?.id;
        if (store && store !== this.cart.record?.warehouse?.id) this.reader.reload();
      }),
    );
  }

  private saveQuantity(
    line: CartItemModel,
    quantity: number,
    updateCart: boolean,
  ): Observable<CartItemModel> {
    const before = line.quantity;
    line.quantity = quantity;
    return this.save(line).pipe(
      tap({
        next: (saved) => this.showChanged(saved, updateCart),
        error: () => (line.quantity = before),
      }),
    );
  }

  private remove(line: CartItemModel, updateCart: boolean): Observable<undefined> {
    return this.cart.store.deleteRecord(CartItemModel, line.id).pipe(
      map(() => {
        const cart = this.cart.record!;
        this.reader.areSumsOld = true;
        this.cart.unsentNotes.delete(line.id);
        cart.items = cart.items?.filter((item) => item.id !== line.id);
        this.cart.publish();
        this.cart.publishItems();
        if (updateCart) this.reader.reload();
        return undefined;
      }),
    );
  }

  private showChanged(item: CartItemModel, updateCart: boolean): void {
    this.reader.areSumsOld = true;
    this.updateCartItem(item);
    if (!updateCart) return;
    this.updateCartItemFromDatabase(item);
    this.reader.reload();
  }

  /** Reads a line's prices again. */
  updateCartItemFromDatabase(item: CartItemModel): void {
    const query = { fields: ITEM_PRICE_FIELDS.join(',') };
    this.cart.queue
      .read(() => this.cart.store.findRecord(CartItemModel, item.id, query))
      .subscribe({
        next: (answer) => {
          const line = this.heldLine(item);
          if (!line) return;
          line.takeOver(
            answer,
            ITEM_PRICE_FIELDS.filter((field) => field !== 'id'),
          );
          this.updateCartItem(line);
        },
        error: () => undefined,
      });
  }

  /** Puts a line into the list, in the place of the product's former one. */
  updateCartItem(item: CartItemModel): void {
    const cart = this.cart.record;
    if (!cart) return;
    const items = cart.items ?? [];
    const former = item.product && this.lineOf(item.product.id);
    cart.items = former ? items.map((line) => (line === former ? item : line)) : [...items, item];
    this.cart.publish();
    this.cart.publishItems();
  }

  /** The product's line in the cart, if it has one. */
  lineOf(productId: string): CartItemModel | undefined {
    return this.cart.record?.items?.find((item) => item.product?.id === productId);
  }

  /** The object that the list holds for this line: a reload replaces those that screens still use. */
  private heldLine({ id }: CartItemModel): CartItemModel | undefined {
    return this.cart.record?.items?.find((line) => line.id === id);
  }

  /** The current line of the item's product: the customer may have taken it out and put it in again. */
  private currentLine(item: CartItemModel): CartItemModel {
    return (item.product && this.lineOf(item.product.id)) ?? item;
  }

  recalculateCartUnitCount(): void {
    const products = (this.cart.record?.items ?? []).filter((item) => item.product);
    this.unitCount = sum(products, (item) => (isCountedInPortions(item) ? 1 : item.quantity));
  }

  getUnitCount(): number | undefined {
    return this.unitCount;
  }

  getTotalItemsQty(): number {
    return sum(this.cart.record?.items, (item) => item.quantity);
  }

  isEmptyCart(): boolean {
    return !this.cart.record?.items?.length;
  }

  /** Applies a voucher; the empty text takes it off. */
  applyVoucher(voucher_code: string): Observable<CartModel> {
    return this.cart.change('applyVoucher', (turn) =>
      turn.saved().pipe(
        switchMap(() => turn.saveFields({ voucher_code }, { fields: 'id,voucher_code' })),
        tap({ next: () => this.cart.publish(), finalize: () => this.reader.reload() }),
      ),
    );
  }

  /** Deletes the cart; a new one with the same store, shipping and addresses follows. */
  cleanCart(): Observable<true> {
    this.cart.wanted.drop();
    return this.cart.queue.change(() => {
      const cart = this.cart.record;
      this.cart.emptied = cart;
      const deleted = cart?.id ? this.delete(cart) : of(undefined);
      return deleted.pipe(
        switchMap(() => this.cart.startAnew(cart)),
        map(() => true as const),
      );
    });
  }

  private delete({ id, token }: CartModel): Observable<unknown> {
    return this.cart.store.deleteRecord(CartModel, id).pipe(
      // The cart may have become an order before the deletion: `whenGone` looks for that order.
      switchMap(() => this.reader.whenGone(token)),
    );
  }

  // This app doesn't use the members below.

  getTotalDiscount(): number {
    return sum(this.cart.record?.items, (item) => item.discount);
  }
}

const goneLine = (cause: unknown) => {
  const detail = 'Este produto já não está no carrinho. Ele pode ter sido retirado em outro aparelho.';
  return new ErrorResponse(404, [{ status: '404', detail }], { cause });
};

function sum(items: CartItemModel[] | undefined, amount: (item: CartItemModel) => unknown): number {
  return (items ?? []).reduce((total, item) => total + Number(amount(item) ?? 0), 0);
}
