/*
 * Enlarges a category with numbered copies of its products, then gives every product in it active
 * stock in every warehouse. The copies must exist before the stock is filled, as the second loop
 * runs over old and new ids alike.
 */
import type { World } from './world.ts';

/** Fills a category up to `count` products, all of them in stock in every store, with copies of what it has. */
export function fillCategory(world: World, category: string, count: number): void {
  const own = (world.get('ProductCategory', category)?.products ?? []) as string[];
  const originals = own.flatMap((id) => world.get('Product', id) ?? []);
  const products = [...own];
  // Without an original there is nothing to copy, and the remainder below would have no valid
  // index.
  if (!originals.length) return;
  for (let made = 0; products.length < count; made++) {
    const original = originals[made % originals.length]!;
    // With three originals, copies 0 to 2 end in 2, and copy 3 starts the next round with 3.
    const name = `${original.name} ${Math.floor(made / originals.length) + 2}`;
    const { id } = world.add('Product', {
      ...original,
      id: undefined,
      name,
      sku: `T${made}`,
      categories: [category],
    });
    products.push(id);
  }
  world.change('ProductCategory', category, { products });

  for (const id of products) {
    const product = world.get('Product', id)!;
    const { pricing_list, pricing_sale, exclusive_pricing_sale } = product;
    const kept = new Map(world.with('Inventory', 'product', id).map((stock) => [stock.warehouse, stock.id]));
    for (const { id: warehouse } of world.all('Warehouse')) {
      const stock = { is_active: true, quantity: 100 };
      const inventory = kept.get(warehouse);
      // Existing stock keeps its own prices; only its quantity and active state change.
      if (inventory) world.change('Inventory', inventory, stock);
      else
        world.add('Inventory', {
          ...stock,
          min_stock: 0,
          max_quantity_per_sale: 0,
          pricing_list,
          pricing_sale,
          exclusive_pricing_sale,
          warehouse,
          product: id,
        });
    }
  }
}
