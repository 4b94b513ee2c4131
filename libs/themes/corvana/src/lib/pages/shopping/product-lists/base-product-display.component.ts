import { Directive, effect, inject, untracked } from '@angular/core';
import { chosenWarehouseId, type Query } from '@qov/core/data';
import { BrevaneDataStore, QOVConfig } from '@qov/core/services';
import { ProductModel } from '@qov/plugins/store';
import { defer, switchMap } from 'rxjs';
import { productList } from '../../../components/product-listing/product-list';
import { pageVisits } from '../../../kit';

/** The base class of pages with one list of products. Subclasses set the endpoint, the filter and the texts. */
@Directive()
export abstract class BaseProductDisplayComponent {
  private readonly config = inject(QOVConfig);
  private readonly market = inject(BrevaneDataStore).createRecord(ProductModel);

  /** The endpoint of the list, if it isn't the one for all products. */
  protected readonly url: string | null = null;
  /** The name of the endpoint's filter for the chosen store. */
  protected readonly warehouseFilter?: string;
  /** Whether the list includes products whose stock is below the shop's minimum for selling. */
  protected readonly ignoreMinStock: boolean = false;

  protected readonly list = productList({
    params: () => this.filter(),
    read: ({ page, sort }, filter) =>
      defer(() => this.config.getCoreConfig('store_manager_config')).pipe(
        switchMap(({ minimum_stock_to_sell }) =>
          this.market.getAllForMarket(
            this.ignoreMinStock ? null : Number(minimum_stock_to_sell) || null,
            null,
            page,
            { ...filter, ...this.storeFilter() },
            null,
            sort,
            ProductModel.SKELETON_FIELDS_MARKET,
            null,
            null,
            this.url,
          ),
        ),
      ),
  });

  constructor() {
    const visits = pageVisits();
    effect(() => {
      if (visits() > 1) untracked(() => void this.list.products.catchUp());
    });
  }

  /** The filter of the list. Nothing is loaded while it is undefined. */
  protected filter(): Query['filter'] | undefined {
    return {};
  }

  private storeFilter(): Query['filter'] {
    const store = chosenWarehouseId();
    return this.warehouseFilter && store ? { [this.warehouseFilter]: store } : {};
  }
}
