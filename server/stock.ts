import { inventoryIn, isWeighed, kilogramsOf } from './prices.ts';
import { invalid } from './refusal.ts';
import type { Entry, World } from './world.ts';

/** Refuses a cart line that the store can't sell: unavailable, over the limit per purchase, or too few left. */
export function checkStock(line: Entry, world: World): void {
  const product = world.get('Product', line.product);
  const store = world.get('Cart', line.cart)?.warehouse;
  if (!product) throw invalid('Produto não encontrado.');
  if (!store) return;

  const stock = inventoryIn(world, product, String(store));
  if (!stock || !isForSale(product, stock)) throw invalid(`${product.name}: indisponível nessa loja.`);
  const left = Number(stock.quantity);
  const weight = isWeighed(product) ? kilogramsOf(product) : 0;
  const unit = weight ? 'kg' : 'un';
  const asked = amountTaken(product, line.quantity);
  const most = Number(stock.max_quantity_per_sale) || Infinity;
  // Portions rarely add up to the limit exactly, so the last one may exceed it by half its weight.
  if (asked > rounded(most + weight / 2))
    throw invalid(`${product.name}: limite de ${inWords(most)} ${unit} por compra.`);
  if (product.track_inventory && asked > left)
    throw invalid(`${product.name}: ${left < 2 ? 'resta' : 'restam'} só ${inWords(left)} ${unit}.`);
}

/** Whether the store of this stock sells the product at present. Without a price it does not; 0 is a price. */
export function isForSale(product: Entry, stock: Entry): boolean {
  const isPriced = !Number.isNaN(parseFloat(String(stock.pricing_list)));
  return Boolean(stock.is_active && product.is_active) && isPriced && Number(stock.quantity) > 0;
}

/** The stock that a quantity needs: kilograms of weighed goods, else units. */
export function amountTaken(product: Entry, quantity: unknown): number {
  const each = isWeighed(product) ? kilogramsOf(product) : 1;
  return rounded(Number(quantity) * each);
}

/** Removes binary errors: 0.7 kg and 0.1 kg are 0.8 kg. */
const rounded = (kilograms: number) => Number(kilograms.toFixed(6));

const inWords = (amount: number) => amount.toLocaleString('pt-BR');
