import type { InventoryModel } from '../../data/models/Inventory.model';
import type { ProductModel } from '../../data/models/Product.model';
import { reachedLimit, weightOf, weightText } from './purchase-limits';

const cheese = { unit_type: 'by_weight', weight: '0.5', track_inventory: true };
const milk = { unit_type: 'regular', track_inventory: true };
const perSale = (kilograms: string) => `Limite de compra: ${kilograms} Kg`;

it.each([
  { product: milk, stock: { max_quantity_per_sale: 5 }, amount: 4 },
  { product: milk, stock: { max_quantity_per_sale: 5 }, amount: 5, says: 'Limite de compra: 5 un' },
  {
    product: milk,
    stock: { max_quantity_per_sale: 5 },
    amount: 6,
    says: 'Limite de compra: 5 un',
    over: true,
  },
  { product: milk, stock: { quantity: 3 }, amount: 3, says: 'Estoque indisponível' },
  { product: milk, stock: { quantity: 3 }, amount: 4, says: 'Estoque indisponível', over: true },
  { product: { ...milk, track_inventory: false }, stock: { quantity: 3 }, amount: 4 },
  { product: milk, stock: { quantity: 9, max_quantity_per_sale: 0 }, amount: 8 },
  { product: milk, stock: undefined, amount: 99 },
  { product: cheese, stock: { max_quantity_per_sale: 2 }, amount: 3 },
  { product: cheese, stock: { max_quantity_per_sale: 2 }, amount: 4, says: perSale('2') },
  { product: cheese, stock: { max_quantity_per_sale: 2 }, amount: 5, says: perSale('2'), over: true },
  { product: cheese, stock: { max_quantity_per_sale: 0.5 }, amount: 0, says: perSale('0.5') },
  {
    product: { ...cheese, weight: '0.35' },
    stock: { max_quantity_per_sale: 2.45 },
    amount: 7,
    says: perSale('2.45'),
  },
  {
    product: { ...cheese, weight: '0.2' },
    stock: { max_quantity_per_sale: 0.7 },
    amount: 4,
    says: perSale('0.7'),
  },
  {
    product: { unit_type: 'by_weight' },
    stock: { max_quantity_per_sale: 1 },
    amount: 30,
    says: perSale('1'),
  },
  { product: cheese, stock: { quantity: 1 }, amount: 2 },
  { product: cheese, stock: { quantity: 1 }, amount: 3, says: 'Estoque indisponível', over: true },
])('$amount of $product.unit_type with $stock: $says', ({ product, stock, amount, says, over = false }) => {
  const limit = reachedLimit(product as ProductModel, amount, stock as InventoryModel | undefined);
  expect(limit && { says: limit.message, over: limit.over }).toEqual(says && { says, over });
});

it.each([
  { weight: '0.25', amount: 1, text: '250g' },
  { weight: '0.25', amount: 0, text: '250g' },
  { weight: '0.25', amount: 4, text: '1Kg' },
  { weight: '0.25', amount: 6, text: '1,5Kg' },
  { weight: '1.25', amount: 1, text: '1,3Kg' },
  { weight: '1.04', amount: 1, text: '1Kg' },
  { weight: '0.35', amount: 7, text: '2,5Kg' },
  { weight: '0.9996', amount: 1, text: '1000g' },
  { weight: undefined, amount: 3, text: '300g' },
])('$amount portions of $weight kg read $text', ({ weight, amount, text }) => {
  expect(weightText(weightOf({ weight } as ProductModel, amount))).toBe(text);
});
