import { computed, DestroyRef, Directive, inject, input, signal, type OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { BrevaneDataStore, QOVConfig, untilAnswered } from '@qov/core/services';
import { distinctUntilChanged, filter, from, map, of, switchMap, tap, type Observable } from 'rxjs';
import { CategoryModel } from '../../data/models/Category.model';
import { ProductModel } from '../../data/models/Product.model';
import { ShoppingCartService } from '../../data/services/shopping-cart.service';

/** The products of one category that the chosen store has in stock, as a slider shows them. */
@Directive()
export abstract class BaseWidgetProductSlidesComponent implements OnInit {
  readonly title = input<string>();
  readonly subtitle = input<string>();
  readonly category = input<CategoryModel>();
  readonly category_id = input<string>();
  readonly products_page_size = input<number | string>(12);

  private readonly config = inject(QOVConfig);
  private readonly store = inject(BrevaneDataStore);
  private readonly cart = inject(ShoppingCartService);
  private readonly destroyRef = inject(DestroyRef);
  /** A page below /home keeps its links there, and with them its way back. */
  private readonly group = inject(Router).url.startsWith('/home') ? 'home' : 'shopping';

  /** Null while nothing is known: placeholders show. */
  readonly products = signal<ProductModel[] | null>(null);
  readonly shownCategory = signal<CategoryModel | undefined>(undefined);
  /** A store without these products shows no slider; another store may bring it back. */
  readonly isEmpty = computed(() => this.products()?.length === 0);
  readonly baseCategoryUrl = `/${this.group}/category/`;
  readonly baseCatalogUrl = `/${this.group}/catalog`;

  ngOnInit(): void {
    this.cart.cartChanges
      .pipe(
        map(() => this.cart.getWarehouseId()),
        filter((store) => store !== undefined),
        distinctUntilChanged(),
        tap(() => this.products.set(null)),
        // A store change drops what is still on its way for the former store.
        switchMap(() => this.loadCategory().pipe(switchMap((category) => this.loadData(category)), untilAnswered())),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe((products) => this.products.set(products));
  }

  private loadCategory(): Observable<CategoryModel> {
    const known = this.category() ?? this.shownCategory();
    const id = this.category_id();
    const category = known ? of(known) : id ? this.findCategory(id) : of();
    return category.pipe(tap((found) => this.shownCategory.set(found)));
  }

  private findCategory(id: string): Observable<CategoryModel> {
    return this.store.findRecord(CategoryModel, id, { fields: 'id,name,slug' });
  }

  private loadData(category: CategoryModel): Observable<ProductModel[]> {
    const size = Number(this.products_page_size()) || 12;
    return from(this.config.getCoreConfig('store_manager_config')).pipe(
      switchMap(({ minimum_stock_to_sell }) =>
        this.store
          .createRecord(ProductModel)
          .getAllForMarket(
            Number(minimum_stock_to_sell) || null,
            null,
            { size },
            { categories__id: category.id },
            null,
            null,
            ProductModel.SKELETON_FIELDS_MARKET,
          ),
      ),
      map((result) => result.getModels()),
    );
  }
}
