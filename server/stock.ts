import { inventoryIn, isWeighed, kilogramsOf } from './prices.ts';
import { invalid } from './refusal.ts';
import type { Entry, World } from './world.ts';

/** Refuses a line that the store cannot or will not sell: too much, too little left, nothing at all. */
export function checkStock(line: Entry, world: World): void {
  const product = world.get('Product', line['product']);
  const store = world.get('Cart', line['cart'])?.['warehouse'];
  if (!product) throw invalid('Produto não encontrado.');
  if (!store) return;

  const stock = inventoryIn(world, product, String(store));
  const left = Number(stock?.['quantity'] ?? 0);
  // An empty price is none; 0 is one.
  const isPriced = !Number.isNaN(parseFloat(String(stock?.['pricing_list'])));
  if (!stock?.['is_active'] || !product['is_active'] || !isPriced || left <= 0)
    throw invalid(`${product['name']}: indisponível nessa loja.`);
  const weight = isWeighed(product) ? kilogramsOf(product) : 0;
  const unit = weight ? 'kg' : 'un';
  const asked = amountTaken(product, line['quantity']);
  const most = Number(stock['max_quantity_per_sale']) || Infinity;
  // Half a portion more still rounds to the limit.
  if (asked > most + weight / 2)
    throw invalid(`${product['name']}: limite de ${inWords(most)} ${unit} por compra.`);
  if (product['track_inventory'] && asked > left)
    throw invalid(`${product['name']}: restam só ${inWords(left)} ${unit}.`);
}

/** What a quantity takes from the stock: kilograms of weighed goods, else units. */
export function amountTaken(product: Entry, quantity: unknown): number {
  const each = isWeighed(product) ? kilogramsOf(product) : 1;
  return Number((Number(quantity) * each).toFixed(3));
}

const inWords = (amount: number) => amount.toLocaleString('pt-BR');
