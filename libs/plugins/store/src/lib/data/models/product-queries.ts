import { chosenWarehouseId, type Query } from '@qov/core/data';
import type { WarehouseModel } from './Warehouse.model';

type Filter = NonNullable<Query['filter']>;

/** Which products a list of the storefront asks for. */
export interface ProductSelection {
  /** The least stock of the listed products; without a value, any stock above 0. */
  minInventory?: number | string | null;
  /** The store whose products are listed; by default the store that the customer has chosen. */
  warehouse?: WarehouseModel | null;
  page?: Query['page'];
  filter?: Query['filter'];
  search?: string | null;
  sort?: string | null;
  fields: string;
  include?: string | null;
}

function stockFilter(quantity: string, minInventory: ProductSelection['minInventory']): Filter {
  return minInventory ? { [`${quantity}__gte`]: minInventory } : { [`${quantity}__gt`]: 0 };
}

/** Active products that are in stock. `selection.filter` can override these filters. */
export function listingQuery(selection: ProductSelection): Query {
  const { minInventory, warehouse, page, filter, search, sort, fields, include } = selection;
  return {
    fields,
    filter: {
      search: search || null,
      inventory__warehouse: warehouse?.id ?? chosenWarehouseId(),
      is_active: true,
      ...stockFilter('inventory__quantity', minInventory),
      ...filter,
    },
    include: include || null,
    page,
    sort: sort || null,
  };
}

/** Like `listingQuery`, with the search's filter names. Here the built-in filters win over the caller's. */
export function searchQuery(selection: ProductSelection): Query {
  const { minInventory, warehouse, page, filter, search, sort, fields } = selection;
  const { search: _text, ...filters } = filter ?? {};
  const store = warehouse?.id ?? chosenWarehouseId();
  return {
    text: search,
    filter: {
      ...filters,
      ...(store ? { warehouse: store } : {}),
      is_active: true,
      ...stockFilter('quantity', minInventory),
    },
    fields,
    page,
    sort: sort || null,
  };
}
