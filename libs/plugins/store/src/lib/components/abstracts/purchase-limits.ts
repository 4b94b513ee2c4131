import { isLimitedByWeight, roundedWeight } from '@qov/core/data';
import type { InventoryModel } from '../../data/models/Inventory.model';
import type { ProductModel } from '../../data/models/Product.model';

/** Kilograms of one portion of a product that names no weight. */
export const initialGrams = 0.1;

/** Kilograms that one count of a weighed product stands for. */
export const portionWeight = (product?: ProductModel) => Number(product?.weight) || initialGrams;

/** Kilograms that an amount comes to; a product not bought yet counts once. */
export const weightOf = (product: ProductModel | undefined, amount: number) =>
  roundedWeight(portionWeight(product) * Math.max(amount, 1));

/** A limit that an amount has reached. */
export interface ReachedLimit {
  itemLimit: number;
  /** Whether the amount is above the limit, not just at it. */
  over: boolean;
  message: string;
}

/** The sale or stock limit that this amount of a product reaches, if any. For weighed products, 0 counts as 1. */
export function reachedLimit(
  product: ProductModel,
  amount: number,
  stock?: InventoryModel,
): ReachedLimit | undefined {
  if (!stock) return undefined;
  const perSale = Number(stock.max_quantity_per_sale) || 0;
  const inStock = product.track_inventory ? Number(stock.quantity) || 0 : 0;
  const weighed = isLimitedByWeight(product);
  const bought = weighed ? weightOf(product, amount) : amount;
  const tolerance = weighed ? (Number(product.weight) || 0) / 2 : 0;

  if (perSale > 0 && bought >= perSale) {
    const itemLimit = roundedWeight(perSale + tolerance);
    // Without a product weight nobody can tell whether the last portion is too much, so the limit isn't exceeded.
    const over = bought > itemLimit && (!weighed || tolerance > 0);
    return { itemLimit, over, message: `Limite de compra: ${perSale} ${weighed ? 'Kg' : 'un'}` };
  }
  if (inStock > 0 && (weighed ? bought > inStock : bought >= inStock)) {
    return { itemLimit: inStock, over: bought > inStock, message: 'Estoque indisponível' };
  }
  return undefined;
}

/** A weight as customers read it: 750g, 1,5Kg, 2Kg. */
export function weightText(kilograms: number): string {
  if (kilograms < 1) return `${Math.round(kilograms * 1000)}g`;
  return `${Math.round(Number((kilograms * 10).toFixed(6))) / 10}Kg`.replace('.', ',');
}
