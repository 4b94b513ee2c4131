import { computed, inject, signal, type Signal } from '@angular/core';
import { QueryResult, whyFailed, type Query } from '@qov/core/data';
import { BrevaneDataStore } from '@qov/core/services';
import { ProductModel } from '@qov/plugins/store';
import { catchError, of, throwError, type Observable } from 'rxjs';
import { productList, type ProductList } from '../../../components/product-listing/product-list';

/** A customer's search for products. */
export interface Search {
  /** "*" finds every product. */
  text: string;
  filter: NonNullable<Query['filter']>;
}

interface ProductSearch extends ProductList {
  /** The server's suggestion, if it was searched for because the customer's own text finds nothing. */
  readonly didYouMean: Signal<string | undefined>;
}

const NOTHING = new QueryResult<ProductModel>([], {
  meta: { pagination: { count: 0, page: 1, pages: 1 } },
});

/** Loads the products of a search page by page. While `atHand` has scanned products, the list shows only them. */
export function productSearch(
  search: Signal<Search | undefined>,
  atHand: Signal<ProductModel[]>,
): ProductSearch {
  const market = inject(BrevaneDataStore).createRecord(ProductModel);
  const correction = signal<{ of: string; text: string } | undefined>(undefined);
  const didYouMean = computed(() => (correction()?.of === search()?.text ? correction()?.text : undefined));

  const list = productList({
    params: () => (atHand().length ? atHand() : search()),
    read: ({ page, sort }, wanted) => {
      if (Array.isArray(wanted)) return of(new QueryResult(wanted, {}));
      const { text, filter } = wanted;
      const find = (words: string): Observable<QueryResult<ProductModel>> =>
        market.marketSearch(null, null, page, words, sort, null, null, filter);
      // Later pages and other sort orders use the server's suggestion or, without one, the typed text.
      return find(didYouMean() ?? text).pipe(
        catchError((failure: unknown) => {
          const better = suggestionIn(failure);
          if (!better || didYouMean()) return throwError(() => failure);
          correction.set({ of: text, text: better });
          return find(better);
        }),
        catchError((failure: unknown) => {
          if (page.number > 1 || !isNothingFound(failure)) return throwError(() => failure);
          correction.set(undefined);
          return of(NOTHING);
        }),
      );
    },
  });
  return { ...list, didYouMean };
}

/** The server answers 400 or 404 to a text that finds nothing. Other errors don't tell whether there are products. */
function isNothingFound(failure: unknown): boolean {
  const { status, isNotFound } = whyFailed(failure);
  return status === 400 || isNotFound;
}

function suggestionIn(failure: unknown): string | undefined {
  const suggestion = whyFailed(failure).errors[0]?.suggestion;
  return typeof suggestion === 'string' ? suggestion : undefined;
}
