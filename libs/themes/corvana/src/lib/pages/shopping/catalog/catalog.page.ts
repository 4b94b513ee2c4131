import { Location, NgTemplateOutlet } from '@angular/common';
import {
  afterNextRender,
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  Injector,
  input,
  linkedSignal,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { rxResource, takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router, RouterLink } from '@angular/router';
import type { ViewDidEnter, ViewWillEnter } from '@ionic/angular';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { NavController } from '@ionic/angular/nav-controller';
import {
  AnalyticsService,
  askAgainNow,
  BrevaneDataStore,
  unlessRefused,
  untilAnswered,
} from '@qov/core/services';
import { CategoryModel, type ProductModel } from '@qov/plugins/store';
import { cameraOutline, chevronForward } from 'ionicons/icons';
import { map } from 'rxjs';
import { FooterA1Component } from '../../../components/footer-a1/footer-a1.component';
import { ProductPagesComponent } from '../../../components/product-listing/product-pages.component';
import { SearchBoxComponent } from '../../../components/search-box/search-box.component';
import { WidgetNetworkComponent } from '../../../components/widget-network/widget-network.component';
import { PROMOTION_FILTERS } from '../../../components/widget-products-vertical/promotion-filters';
import { announce, isLowWindow, LoadedComponent, type Loadable } from '../../../kit';
import { CorvanaSearchService } from '../../../services/search-history/search-history.service';
import { BarcodeSearch } from './barcode-search.service';
import { CategoryChipsComponent } from '../../../components/category-chips/category-chips.component';
import { productSearch, type Search } from './product-search';
import { searchSuggestions } from './suggestions';

const CATALOG_URL = '/shopping/catalog';

/** Finds products by text, barcode or category. The query parameters of the page hold the search. */
@Component({
  selector: 'qov-market-catalog',
  imports: [
    CategoryChipsComponent,
    FooterA1Component,
    IonButton,
    IonContent,
    IonFooter,
    IonHeader,
    IonIcon,
    IonSpinner,
    IonToolbar,
    LoadedComponent,
    NgTemplateOutlet,
    ProductPagesComponent,
    RouterLink,
    SearchBoxComponent,
    WidgetNetworkComponent,
  ],
  templateUrl: './catalog.page.html',
  styleUrl: './catalog.page.css',
})
export class CatalogPage implements ViewWillEnter, ViewDidEnter {
  private readonly router = inject(Router);
  private readonly navigation = inject(NavController);
  private readonly route = inject(ActivatedRoute);
  private readonly location = inject(Location);
  private readonly injector = inject(Injector);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly store = inject(BrevaneDataStore);
  private readonly analytics = inject(AnalyticsService);
  private readonly box = viewChild.required(SearchBoxComponent);
  private readonly heading = viewChild.required<ElementRef<HTMLElement>>('heading');
  private readonly results = viewChild<ElementRef<HTMLElement>>('results');
  private hasEntered = false;

  /** The text to search for. */
  readonly q = input<string>();
  /** The ids of a category to search in and of one of its subcategories. */
  readonly c = input<string>();
  readonly cc = input<string>();
  /** The kind of offers to list: a key of `PROMOTION_FILTERS`. */
  readonly p = input<string>();

  protected readonly icons = { cameraOutline, chevronForward };
  protected readonly catalogUrl = CATALOG_URL;
  protected readonly isLow = isLowWindow();
  protected readonly counted = {
    '=0': 'Nenhum Produto Encontrado',
    '=1': '# Produto Encontrado',
    other: '# Produtos Encontrados',
  };
  protected readonly searches = inject(CorvanaSearchService);
  protected readonly barcodes = inject(BarcodeSearch);
  protected readonly suggestions = searchSuggestions();
  /** The text in the search box. */
  protected readonly text = linkedSignal(() => this.q()?.trim() ?? '');
  protected readonly isTyping = signal(false);

  private readonly isFailing = signal(false);
  private readonly awaitedCategories = rxResource({
    stream: () =>
      this.store
        .findAll(CategoryModel, {
          fields: 'name,slug,id',
          filter: { is_displayable: true },
          page: { size: 100 },
        })
        .pipe(
          map((answer) => answer.getModels()),
          untilAnswered(undefined, this.isFailing),
        ),
  });
  /** Requests repeat until they succeed, since above search results there is no button to try again. */
  protected readonly categories: Loadable<CategoryModel[]> = {
    hasValue: () => this.awaitedCategories.hasValue(),
    value: () => this.awaitedCategories.value()!,
    error: this.isFailing,
    reload: askAgainNow,
  };
  /** The category in the URL, with its subcategories. */
  protected readonly category = rxResource({
    params: () => this.c(),
    stream: ({ params }) =>
      this.store
        .findRecord(CategoryModel, params, {
          fields: 'id,name,parent,children,children.name,children.id',
          include: 'children',
        })
        .pipe(untilAnswered(unlessRefused)),
  });
  protected readonly child = linkedSignal<unknown, string | undefined>({
    source: () => [this.c(), this.cc()],
    computation: () => this.cc(),
  });
  /** The id of the category that the customer has tapped. Unlike one from a link, it stays for the next search. */
  private readonly tappedCategory = signal<string | undefined>(undefined);
  protected readonly mainCategory = computed(() => this.c() ?? this.tappedCategory());

  private readonly search = computed<Search | undefined>(
    () => {
      const text = this.q()?.trim();
      if (!text && !this.p() && !this.c()) return undefined;
      const category = this.child() ?? this.mainCategory();
      const promotion = PROMOTION_FILTERS.get(this.p() ?? '');
      return {
        text: (!promotion && text) || '*',
        filter: { ...promotion, ...(category && { categories__id: category }) },
      };
    },
    { equal: (one, other) => JSON.stringify(one) === JSON.stringify(other) },
  );
  /** Scanned products, if no search lists any. Otherwise `showScanned` adds them to the listed ones. */
  private readonly scanned = linkedSignal<unknown, ProductModel[]>({
    source: this.search,
    computation: () => [],
  });
  protected readonly found = productSearch(this.search, this.scanned);
  protected readonly hasResults = computed(() => Boolean(this.search()) || this.scanned().length > 0);

  constructor() {
    this.route.queryParams.pipe(takeUntilDestroyed()).subscribe(() => {
      const kept = this.location.getState() as { category?: string } | null;
      this.narrowTo(kept && 'category' in kept ? kept.category : this.tappedCategory());
    });
    announce(() => {
      const { length } = this.suggestions.shown();
      return length ? `${length} ${length === 1 ? 'sugestão' : 'sugestões'}` : undefined;
    });
    effect(() => {
      const text = this.q()?.trim();
      if (text) untracked(() => this.note(text));
      // On a new page, Ionic itself focuses the heading.
      if (this.hasEntered) untracked(() => this.focusShown());
    });
  }

  ionViewWillEnter(): void {
    // The search box gets the focus once the page has appeared: what comes with it would then move the page.
    this.isTyping.set(!this.hasResults());
  }

  ionViewDidEnter(): void {
    this.hasEntered = true;
    // The keyboard would cover results.
    if (!this.hasResults()) this.box().focus();
  }

  private note(text: string): void {
    this.suggestions.end();
    this.searches.addSearchHistory(text);
    this.analytics.pixelEvent('Search', { search_string: text });
    this.analytics.firebaseEvent('search', { search_term: text });
  }

  protected async submit(): Promise<void> {
    this.isTyping.set(false);
    this.suggestions.end();
    await this.open(this.text().trim());
    // A search for the same text doesn't navigate, so the focus is moved here.
    this.focusShown();
  }

  /**
   * Focuses the results or the heading: the search box loses the focus to close the keyboard, and a tapped suggestion
   * loses it when it is removed.
   */
  private focusShown(): void {
    const focus = () => {
      // The customer may have focused something else meanwhile.
      if (document.activeElement !== document.body) return;
      (this.results() ?? this.heading()).nativeElement.focus({ preventScroll: true });
    };
    afterNextRender(focus, { injector: this.injector });
  }

  /** A tap on the search box empties it and closes the results. Without results, it only moves the caret. */
  protected beginAnew(): void {
    if (this.hasResults()) this.leave();
  }

  protected leave(): void {
    this.suggestions.end();
    this.scanned.set([]);
    this.text.set('');
    void this.open('');
  }

  private open(q: string): Promise<boolean> {
    const queryParams = q ? { q } : {};
    if (this.router.url.startsWith(CATALOG_URL)) return this.router.navigate([CATALOG_URL], { queryParams });
    // From `/home/catalog` this opens a new page. Without an animation the search box seems to stay in place.
    return this.navigation.navigateForward(CATALOG_URL, { queryParams, animated: false });
  }

  protected chooseCategory(id: string): void {
    const category = id === this.mainCategory() ? undefined : id;
    this.narrowTo(category);
    if (!this.c()) return;
    const isListedAlone = !this.q() && !this.p();
    void this.router.navigate([], {
      relativeTo: this.route,
      queryParams: { c: isListedAlone ? category : null, cc: null },
      queryParamsHandling: 'merge',
      replaceUrl: true,
    });
  }

  /** Keeps the category also in the search's entry of the browser's history, for the way back. */
  private narrowTo(category?: string): void {
    this.tappedCategory.set(category);
    const state = this.location.getState() as object;
    this.location.replaceState(this.location.path(true), '', { ...state, category });
  }

  protected chooseChild(id: string): void {
    this.child.update((child) => (child === id ? undefined : id));
  }

  protected async scanBarcode(): Promise<void> {
    const [search, text] = [this.search(), this.text()];
    const products = await this.barcodes.find();
    if (products?.length === 0) this.isTyping.set(false);
    // Meanwhile the customer may have begun to look for something else.
    else if (products && search === this.search() && text === this.text()) this.showScanned(products);
  }

  private showScanned(products: ProductModel[]): void {
    const [first] = products as [ProductModel];
    this.suggestions.end();
    this.text.set(first.name);
    this.searches.addSearchHistory(first.name);
    const add = (shown: ProductModel[]) => [
      ...shown,
      ...products.filter(({ id }) => !shown.some((one) => one.id === id)),
    ];
    const { products: found } = this.found;
    if (!this.scanned().length && found.hasValue() && found.value().length) found.update(add);
    else this.scanned.update(add);
    afterNextRender(() => this.scrollTo(first), { injector: this.injector });
  }

  /** Scanned products are added below the results, where the customer might not see them. */
  private scrollTo({ id }: ProductModel): void {
    const place = this.found.products.value().findIndex((product) => product.id === id);
    this.element
      .querySelectorAll('qov-product-listing [role="listitem"]')
      [place]?.scrollIntoView({ block: 'center' });
  }
}
