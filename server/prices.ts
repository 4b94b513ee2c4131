import type { Call } from './extension.ts';
import type { Values } from './values.ts';
import type { Entry, World } from './world.ts';

export interface Prices {
  /** List price, before any discount; of a kilogram for weighed goods. */
  base_price: number;
  /** The present price of one piece, pack or portion. */
  price: number;
  /** The present price of a kilogram. */
  kilogram_price: number;
  /** Whether the promotional price is below the list price. */
  is_in_promotion: boolean;
  /** Whether the club price is below the list price. */
  is_in_exclusive_promotion: boolean;
}

export const isWeighed = ({ unit_type }: Values) =>
  unit_type === 'by_weight' || unit_type === 'weight_by_unit';

/** The weight of one piece, pack or portion; a portion without a weight of its own counts as one kilogram. */
export const kilogramsOf = (product: Entry) => Number(product.weight) || (isWeighed(product) ? 1 : 0);

/** Prices of a product from those entered for it: in a store's inventory, or at the product itself. */
export function pricesOf(product: Entry, entered: Entry): Prices {
  const list = Number(entered.pricing_list);
  const sale = Number(entered.pricing_sale);
  const club = Number(entered.exclusive_pricing_sale);
  const onSale = sale > 0 && sale < list;
  const forClub = club > 0 && club < list;
  const current = forClub ? club : onSale ? sale : list;
  const weight = kilogramsOf(product) || 1;
  return {
    base_price: list,
    price: isWeighed(product) ? cents(current * weight) : current,
    kilogram_price: isWeighed(product) ? current : cents(current / weight),
    is_in_promotion: onSale,
    is_in_exclusive_promotion: forClub,
  };
}

/** The store whose prices a request needs: the one in its filters, else the one that the customer chose. */
export const storeOf = ({ query, warehouse }: Call): string | undefined =>
  query.get('filter[inventory__warehouse]') || query.get('filter[warehouse]') || warehouse?.id;

/** A store's stock and prices of a product; undefined if the store does not sell it. */
export const inventoryIn = (world: World, product: Entry, store: string | undefined): Entry | undefined =>
  world.with('Inventory', 'product', product.id).find((inventory) => inventory.warehouse === store);

/** Prices of a product in a store; its general ones where the store does not keep it, or none is chosen. */
export const pricesIn = (world: World, product: Entry, store: string | undefined): Prices =>
  pricesOf(product, inventoryIn(world, product, store) ?? product);

/** Rounds to the cent, halves up. `toFixed` removes binary errors first: 1.005 * 100 is 100.49999999999999. */
export const cents = (amount: number) => Math.round(Number((amount * 100).toFixed(6))) / 100;
