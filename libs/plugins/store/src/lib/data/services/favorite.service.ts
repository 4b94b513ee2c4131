import { inject, Injectable, signal } from '@angular/core';
import { whyFailed } from '@qov/core/data';
import { AnalyticsService, BrevaneDataStore, unlessRefused, untilAnswered } from '@qov/core/services';
import type { UserModel } from '@qov/core/users';
import {
  BehaviorSubject,
  filter,
  firstValueFrom,
  forkJoin,
  fromEvent,
  map,
  merge,
  Subject,
  takeUntil,
} from 'rxjs';
import { ProductModel } from '../models/Product.model';
import { ProductFavoriteModel } from '../models/ProductFavorite.model';

/** The products that the customer has marked, read once for all the hearts on screen. */
@Injectable({ providedIn: 'root' })
export class FavoriteService {
  private readonly store = inject(BrevaneDataStore);
  private readonly analytics = inject(AnalyticsService);

  private readonly list = new BehaviorSubject<ProductModel[] | null>(null);
  private readonly getting = signal(false);
  private reading?: Promise<ProductModel[]>;
  /** The id of the customer whose favourites these are. */
  private customer?: string;
  /** Aborted when the customer changes: answers to the former one's requests are then ignored. */
  private session = new AbortController();
  /** The id of each product whose favourite state begins to change. */
  private readonly changes = new Subject<string>();

  /** Each new state of the list; the present one at once, when there is one. */
  readonly productListChanges = this.list.pipe(filter((products) => products !== null));

  get productList(): ProductModel[] | null {
    return this.list.value;
  }

  /** Whether the hearts have to wait for the list. */
  get gettingList(): boolean {
    return this.getting();
  }

  /** The customer's favourites; none without a customer or without an answer of the server. */
  async getProductList(user?: UserModel | null): Promise<ProductModel[]> {
    if (!user) return [];
    if (this.customer && this.customer !== user.id) this.clearFavouritesList();
    this.customer = user.id;
    return this.productList ?? (this.reading ??= this.readList());
  }

  async checkFavorite(productId: string | number, user?: UserModel | null): Promise<boolean> {
    return holds(await this.getProductList(user), productId);
  }

  /** Marks or unmarks the product; by default, whichever the server doesn't have yet. Resolves after a failure too. */
  async changeFavoriteState(product: ProductModel, user: UserModel, isWanted?: boolean): Promise<true> {
    const { signal: session } = this.session;
    this.changes.next(product.id);
    const query = { filter: { user: user.id, product: product.id } };
    const held = this.store.findAll(ProductFavoriteModel, query).pipe(map((answer) => answer.getModels()));
    try {
      const marks = await firstValueFrom(held);
      // Another customer may be signed in by now: the server would save the mark as theirs.
      if (session.aborted) return true;
      const isMarked = marks.length > 0;
      if (isWanted === isMarked) this.show(product, isMarked);
      else await (isMarked ? this.deleteFavorite(marks, product) : this.markAsFavorite(product, user));
    } catch (failure) {
      console.error(failure);
      // Cards change the heart before they call this method: a failure has to change it back.
      product.is_favorite = holds(this.productList ?? [], product.id);
      // The change may have reached the server all the same.
      if (whyFailed(failure).leavesDoubt && !session.aborted) {
        const nextChange = this.changes.pipe(filter((id) => id === product.id));
        held
          .pipe(untilAnswered(unlessRefused), takeUntil(merge(fromEvent(session, 'abort'), nextChange)))
          .subscribe({
            next: (marks) => this.show(product, marks.length > 0),
            error: () => undefined,
          });
      }
    }
    return true;
  }

  async deleteFavorite(marks: ProductFavoriteModel[], product: ProductModel): Promise<void> {
    const { signal: session } = this.session;
    const deleted = forkJoin(marks.map(({ id }) => this.store.deleteRecord(ProductFavoriteModel, id)));
    await firstValueFrom(deleted).catch((failure: unknown) => {
      console.error('Erro ao deletar');
      throw failure;
    });
    if (!session.aborted) this.show(product, false);
  }

  async markAsFavorite(product: ProductModel, user: UserModel): Promise<void> {
    const { signal: session } = this.session;
    await firstValueFrom(this.store.createRecord(ProductFavoriteModel, { user, product }).save());
    if (session.aborted) return;
    this.show(product, true);
    this.analytics.productEvent('AddToWishlist', product);
  }

  private show(product: ProductModel, isFavorite: boolean): void {
    product.is_favorite = isFavorite;
    const others = this.productList?.filter(({ id }) => id !== product.id);
    if (others) this.list.next(isFavorite ? [...others, product] : others);
  }

  clearFavouritesList(): void {
    this.session.abort();
    this.session = new AbortController();
    this.customer = undefined;
    this.reading = undefined;
    this.getting.set(false);
    this.list.next(null);
  }

  /** Resolves to the page that arrives first. The others are added to the list as they arrive. */
  private readList(): Promise<ProductModel[]> {
    this.getting.set(true);
    return new Promise((answer) => {
      this.store
        .findAllPages(ProductModel, { fields: 'id' }, null, '/api/store/product/favorites/')
        .pipe(takeUntil(fromEvent(this.session.signal, 'abort')))
        .subscribe({
          next: (products) => {
            this.getting.set(false);
            this.list.next(products);
            answer(products);
          },
          error: () => {
            // Part of the list would hide hearts for good, so the next call reads it again.
            this.reading = undefined;
            this.getting.set(false);
            this.list.next(null);
            answer([]);
          },
          complete: () => answer([]),
        });
    });
  }
}

const holds = (products: ProductModel[], id: string | number) =>
  products.some((product) => product.id === String(id));
