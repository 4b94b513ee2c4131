import { chosenWarehouseId, type Query } from '@qov/core/data';
import type { WarehouseModel } from './Warehouse.model';

type Filter = NonNullable<Query['filter']>;

/** Which products a list of the storefront asks for. */
export interface ProductSelection {
  /** The least stock to be listed; without one, any stock will do. */
  minInventory?: number | string | null;
  /** The store to list; without one, the store that the customer has chosen. */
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

/** Products on sale and in stock. The caller's filters win over these. */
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
