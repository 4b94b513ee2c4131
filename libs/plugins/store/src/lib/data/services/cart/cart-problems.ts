import { isLimitedByWeight, roundedWeight } from '@qov/core/data';
import type { CartItemModel } from '../../models/CartItem.model';

/**
 * The ids of the products whose lines the chosen store cannot sell as they are. `isStockRead` says whether
 * the lines were read for that store: only then does a missing stock record mean that it does not keep the product.
 */
export function faultyProducts(items: CartItemModel[], isStockRead: boolean): string[] {
  return [...new Set(items.filter((line) => isFaulty(line, isStockRead)).map((item) => item.product!.id))];
}

function isFaulty(line: CartItemModel, isStockRead: boolean): boolean {
  const { product, quantity } = line;
  if (!product?.inventory) return false;
  const stock = product.getSingleInventory();
  if (!stock) return isStockRead;
  if (stock.is_available === false) return true;

  const isWeighed = isLimitedByWeight(line);
  const weight = Number(product.weight) || 0;
  const amount = isWeighed ? roundedWeight(weight * Number(quantity)) : Number(quantity);
  // A piece is never cut to the gram, so the last one may pass the limit by half its weight.
  const tolerance = isWeighed ? weight / 2 : 0;

  const limit = Number(stock.max_quantity_per_sale) || 0;
  const inStock = Number(stock.quantity) || 0;
  return (
    (limit > 0 && amount > roundedWeight(limit + tolerance)) ||
    (inStock > 0 && amount > inStock && Boolean(product.track_inventory))
  );
}
