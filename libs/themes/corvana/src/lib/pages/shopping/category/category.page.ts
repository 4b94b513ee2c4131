/*
 * Shows the products of the category `id`, or of the subcategory in `child` while one is picked.
 * The list's `read` joins two requests, the category record and a page of products, and passes on
 * just the products; the category reaches the page through the `category` signal as a side effect.
 * Subcategories load in a resource of their own, so their failure doesn't stop the products.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { NavController } from '@ionic/angular/nav-controller';
import { ifNotFound } from '@qov/core/data';
import { BrevaneDataStore, untilAnswered } from '@qov/core/services';
import { CategoryModel, ProductModel } from '@qov/plugins/store';
import { defer, EMPTY, forkJoin, map, of, retry, tap } from 'rxjs';
import { CategoryChipsComponent } from '../../../components/category-chips/category-chips.component';
import { FooterA1Component } from '../../../components/footer-a1/footer-a1.component';
import { HeaderA1Component } from '../../../components/header-a1/header-a1.component';
import { LoadingPageComponent } from '../../../components/loading-page/loading-page.component';
import { productList } from '../../../components/product-listing/product-list';
import { ProductPagesComponent } from '../../../components/product-listing/product-pages.component';
import { isLowWindow, namePage } from '../../../kit';

/**
 * Counts repeats after the first attempt: the products are asked for up to four times before the
 * error reaches the list. The category request isn't repeated.
 */
const RETRIES = 3;

/** The products of one category. The customer can filter them by subcategory. */
@Component({
  selector: 'qov-market-category',
  imports: [
    CategoryChipsComponent,
    FooterA1Component,
    HeaderA1Component,
    IonContent,
    IonFooter,
    IonHeader,
    LoadingPageComponent,
    NgTemplateOutlet,
    ProductPagesComponent,
  ],
  templateUrl: './category.page.html',
  styleUrl: './category.page.css',
})
export class CategoryPage {
  private readonly store = inject(BrevaneDataStore);
  private readonly navigation = inject(NavController);
  /**
   * Stands for no product: the record is used just to call getAllForMarket.
   */
  private readonly market = this.store.createRecord(ProductModel);

  readonly id = input.required<string>();

  protected readonly isLow = isLowWindow();

  protected readonly category = signal<CategoryModel | undefined>(undefined);
  /** The subcategories. The products are shown without waiting for them. */
  protected readonly children = rxResource({
    // Depends on `id` and not on `child`, so the subcategories don't load again when the customer
    // filters.
    params: () => this.id(),
    stream: ({ params }) =>
      this.store
        .findAll(CategoryModel, {
          fields: 'name,slug,id',
          filter: { parent__in: params },
          page: { size: 100 },
        })
        .pipe(
          map((answer) => answer.getModels()),
          untilAnswered(),
        ),
  });
  /** The id of the subcategory that the customer has filtered by. */
  protected readonly child = signal<string | undefined>(undefined);

  protected readonly list = productList({
    size: 8,
    params: () => this.child() ?? this.id(),
    // Category and products fail together, so that one button loads both again.
    read: ({ page, sort }, categories__id) =>
      forkJoin({
        category: this.readCategory,
        products: this.market
          .getAllForMarket(
            null,
            null,
            page,
            { categories__id },
            null,
            sort,
            ProductModel.SKELETON_FIELDS_MARKET,
          )
          .pipe(retry(RETRIES)),
      }).pipe(map(({ products }) => products)),
  });

  /** Placeholders of products would jump down as the subcategories and the banner appear above them. */
  protected readonly isHeadKnown = computed(
    () =>
      (this.category() && this.children.hasValue()) ||
      this.list.products.hasValue() ||
      this.list.products.error(),
  );

  /**
   * Looks at `category` at each subscription: once it is stored, later pages, sort orders and
   * filters reuse it, and after a failure it is fetched again. `read` above refers to this field
   * before it is assigned, which works as long as productList doesn't call `read` during
   * construction.
   */
  private readonly readCategory = defer(() => {
    const known = this.category();
    if (known) return of(known);
    return this.store.findRecord(CategoryModel, this.id(), { fields: 'name,slug,id,banner_url' }).pipe(
      tap((category) => this.category.set(category)),
      ifNotFound(() => {
        void this.navigation.navigateRoot('/', { replaceUrl: true });
        // forkJoin completes without a value when one source is empty, so no products are emitted
        // while the app moves to "/".
        return EMPTY;
      }),
    );
  });

  constructor() {
    namePage(() => this.category()?.name);
  }

  protected choose(child: string): void {
    // With `id` "12", choosing "34" lists the products of "34"; choosing "34" again clears the
    // filter and lists those of "12".
    this.child.update((chosen) => (chosen === child ? undefined : child));
  }
}
