import { Directive, effect, inject, untracked } from '@angular/core';
import { chosenWarehouseId, type Query } from '@qov/core/data';
import { BrevaneDataStore, QOVConfig } from '@qov/core/services';
import { ProductModel } from '@qov/plugins/store';
import { defer, switchMap } from 'rxjs';
import { productList } from '../../../components/product-listing/product-list';
import { pageVisits } from '../../../kit';

/** A page that is one list of products. The page itself says which ones, and has the words for them. */
@Directive()
export abstract class BaseProductDisplayComponent {
  private readonly config = inject(QOVConfig);
  private readonly market = inject(BrevaneDataStore).createRecord(ProductModel);

  /** Where the list comes from, if not from the shop's products as a whole. */
  protected readonly url: string | null = null;
  /** The filter by which that place wants to know the store. */
  protected readonly warehouseFilter?: string;
  /** Whether products show of which the shop holds back its last pieces. */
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

  /** What narrows the list down; undefined while that is not known. */
  protected filter(): Query['filter'] | undefined {
    return {};
  }

  private storeFilter(): Query['filter'] {
    const store = chosenWarehouseId();
    return this.warehouseFilter && store ? { [this.warehouseFilter]: store } : {};
  }
}
