import {
  absoluteAddress,
  chosenWarehouseId,
  listOf,
  pathSegment,
  yesOrNo,
  type DataStore,
  type HeaderSet,
  type Query,
  type QueryResult,
} from '@qov/core/data';
import { defer, map, of, tap, type Observable } from 'rxjs';
import { InventoryModel } from './Inventory.model';
import { discountPrice, fullPrice, type Price } from './prices';
import { ProductFields } from './product-fields';
import { listingQuery, searchQuery, type ProductSelection } from './product-queries';
import { ProductOptionsModel } from './ProductOptions.model';
import type { WarehouseModel } from './Warehouse.model';

type WarehouseId = string | number | null;

/** One thing that the supermarket sells. */
export class ProductModel extends ProductFields {
  static override readonly type = 'Product';
  static override readonly endpoint = 'store/product';
  static override readonly include = 'product_type,addons,images,tags,inventory,inventory.warehouse';
  static override readonly smartTableOptions = listOf({
    id: { title: '#ID', filter: 'id' },
    name: { title: 'Nome', filter: 'name__icontains' },
    sku: { title: 'SKU', filter: 'sku__contains' },
    price: 'Preço',
    product_type: 'Tipo do Produto',
    is_active: { title: 'Ativo', valuePrepareFunction: yesOrNo },
  });

  static readonly BASE_FIELDS_MARKET =
    'id,name,pricing_list,pricing_sale,exclusive_pricing_sale,is_in_exclusive_promotion,' +
    'unit_type,variable_weight,weight,inventory,option_required,hide_customer_notes,average_weight,price,' +
    'first_image,first_image_alt,highlighted,track_inventory,min_stock,sku,kilogram_price,base_price';
  /** The fields that a list needs before its cards ask for prices and stock. */
  static readonly SKELETON_FIELDS_MARKET =
    'id,name,sku,first_image,first_image_alt,weight,unit_type,has_image,position,created,option_required';

  get firstImageUrl(): string | undefined {
    return this.first_image ? absoluteAddress(this.first_image) : undefined;
  }

  /** A page of the products that a store has in stock. `filters` can override the built-in filters. */
  getAllForMarket(
    minInventory: ProductSelection['minInventory'] = null,
    warehouse: WarehouseModel | null = null,
    page: Query['page'] = null,
    filters: Query['filter'] = null,
    search: string | null = null,
    sort: string | null = null,
    fields: string | null = null,
    include: string | null = null,
    header: HeaderSet | null = null,
    url: string | null = null,
  ): Observable<QueryResult<ProductModel>> {
    const query = listingQuery({
      minInventory,
      warehouse,
      page,
      filter: filters,
      search,
      sort,
      fields: fields || ProductModel.BASE_FIELDS_MARKET,
      include,
    });
    return this.service.findAll(ProductModel, query, header, url);
  }

  /** A page of the products in stock that match the text in `search`. */
  marketSearch(
    minInventory: ProductSelection['minInventory'] = null,
    warehouse: WarehouseModel | null = null,
    page: Query['page'] = null,
    search: string | null = null,
    sort: string | null = null,
    fields: string | null = null,
    header: HeaderSet | null = null,
    filter: Query['filter'] = null,
  ): Observable<QueryResult<ProductModel>> {
    const query = searchQuery({
      minInventory,
      warehouse,
      page,
      filter,
      search,
      sort,
      fields: fields || ProductModel.SKELETON_FIELDS_MARKET,
    });
    return this.service.findAll(ProductModel, query, header, '/api/store/product/search/');
  }

  /** The products of the chosen store that are similar to the one with the id `sk`. */
  getMoreLikeThis(
    sk: string,
    header: HeaderSet | null = null,
    url = `api/store/product/mlt/${pathSegment(sk)}`,
  ): Observable<QueryResult<ProductModel>> {
    const query = { filter: { inventory__warehouse: chosenWarehouseId() } };
    return this.service.findAll(ProductModel, query, header, url);
  }

  /** Stock and prices in a store: the given one, else the one that the customer has chosen. */
  getSingleInventory(warehouseId: WarehouseId = null): InventoryModel | undefined {
    const key = warehouseId || chosenWarehouseId();
    return key ? this.inventory?.find((entry) => entry?.warehouse?.id === String(key)) : undefined;
  }

  /** The stock records loaded with the product. If it has no list of them, the record of one store is requested. */
  getInventory(warehouseId: WarehouseId = null): Observable<InventoryModel[]> {
    const query = {
      include: 'warehouse',
      page: { size: 1 },
      filter: { product__id: this.id, warehouse__id: warehouseId || chosenWarehouseId() },
    };
    const read = this.service.findAll(InventoryModel, query).pipe(
      map((result) => result.getModels()),
      tap((inventory) => (this.inventory = inventory)),
    );
    return defer(() => (this.inventory ? of(this.inventory) : read));
  }

  /** The price before discounts, to strike through when it is higher than the current one. */
  getFullPrice(warehouseId: WarehouseId = null): Price {
    const inventory = this.getSingleInventory(warehouseId);
    return inventory
      ? inventory.getFullPrice()
      : fullPrice(this, this.pricing_list, this.exclusive_pricing_sale);
  }

  /** The current price: of a kilogram for weighed products, else of one unit. */
  getDiscountPrice(warehouseId: WarehouseId = null): Price {
    return discountPrice(this.getSingleInventory(warehouseId) ?? this);
  }

  override toString(): string {
    return this.textFrom(this.name, this.pricing_list && `(${this.pricing_list})`);
  }

  // This app doesn't use the members below.

  static readonly VISIBILITY_NOT_VISIBLE = 'not_visible';
  static readonly VISIBILITY_CATALOG = 'catalog';
  static readonly VISIBILITY_SEARCH = 'search';
  static readonly VISIBILITY_ALL = 'all';

  static readonly UNIT_TYPE_REGULAR = 'regular';
  static readonly UNIT_TYPE_BY_WEIGHT = 'by_weight';
  static readonly UNIT_TYPE_WEIGHT_BY_UNIT = 'weight_by_unit';

  static readonly BASE_FIELDS =
    'id,name,pricing_list,pricing_sale,exclusive_pricing_sale,is_in_exclusive_promotion,' +
    'first_image,first_image_alt,unit_type,variable_weight,weight';
  static readonly SKELETON_FIELDS_WEBMARKET =
    'id,name,first_image,first_image_alt,weight,unit_type,has_image,position,created,option_required,' +
    'options,options.options,track_inventory';
  static readonly BASE_INCLUDES_MARKET = 'inventory,inventory.warehouse';
  static readonly BASE_INCLUDES_WEBMARKET = 'inventory,inventory.warehouse,options,options.options';

  isVisibleInCatalog(): boolean {
    return (
      this.visibility === ProductModel.VISIBILITY_CATALOG || this.visibility === ProductModel.VISIBILITY_ALL
    );
  }

  isVisibileInSearch(): boolean {
    return (
      this.visibility === ProductModel.VISIBILITY_SEARCH || this.visibility === ProductModel.VISIBILITY_ALL
    );
  }

  isVisible(): boolean {
    return this.visibility !== ProductModel.VISIBILITY_NOT_VISIBLE;
  }

  /** The name as a slug, such as "cafe_torrado_500g". */
  getSlug(): string {
    return (this.name ?? '')
      .toLowerCase()
      .normalize('NFD')
      .replace(/[\u0300-\u036f]/g, '')
      .replace(/\s+/g, '_')
      .replace(/[^\w-]+/g, '')
      .replace(/-{2,}/g, '-')
      .replace(/^-|-$/g, '');
  }

  load_addons(
    dataStore: DataStore,
    options: Query | null = null,
    header: HeaderSet | null = null,
  ): Observable<QueryResult<ProductModel>> {
    return dataStore.findAll(
      ProductModel,
      options,
      header,
      `/api/store/product/${pathSegment(this.id)}/addons/`,
    );
  }

  load_options(dataStore: DataStore): Observable<QueryResult<ProductOptionsModel>> {
    const url = `/api/store/product/${pathSegment(this.id)}/options/`;
    return dataStore.findAll(ProductOptionsModel, { include: 'options' }, null, url);
  }

  /** The `min_stock` of the store's stock record, else the product's own. */
  getMinStock(warehouseId: WarehouseId = null): number | undefined {
    return this.getSingleInventory(warehouseId)?.min_stock || this.min_stock;
  }
}
