/*
 * Checks which product ids `faultyProducts` reports for cart lines held in memory. `lineOf` builds
 * each line with one stock record at warehouse 1, the id that `beforeEach` stores. The table
 * varies amounts and limits; the last two tests cover stock that is kept elsewhere or not loaded.
 */
import type { BrevaneDataStore } from '@qov/core/services';
import { CartItemModel } from '../../models/CartItem.model';
import { InventoryModel } from '../../models/Inventory.model';
import { ProductModel } from '../../models/Product.model';
import { WarehouseModel } from '../../models/Warehouse.model';
import { faultyProducts } from './cart-problems';

const store = {} as BrevaneDataStore;

/**
 * `stock` is spread last, so it can override `is_available`. A limit left out counts as 0, which
 * means no limit.
 */
const lineOf = (
  quantity: number,
  unit_type: string,
  weight: number,
  stock: object,
  track_inventory = true,
) => {
  const inventory = new InventoryModel(store, { id: '1', attributes: { is_available: true, ...stock } });
  inventory.warehouse = new WarehouseModel(store, { id: '1' });
  const product = new ProductModel(store, {
    id: '7',
    attributes: { weight: String(weight), track_inventory },
  });
  product.inventory = [inventory];
  return Object.assign(new CartItemModel(store, { id: '70', attributes: { quantity, unit_type } }), {
    product,
  });
};

describe('faultyProducts', () => {
  beforeEach(() => localStorage.setItem('warehouse_id', '1'));
  afterEach(() => localStorage.clear());

  // Half a portion is tolerated: 4.5 × 0.5 = 2.25 just meets 2 + 0.25, while 5 × 0.5 = 2.5 passes
  // it. The cases with 0.2 and 0.1 need the rounding: in floating point 0.7 + 0.1 falls below 0.8,
  // and 3 × 0.1 exceeds 0.3.
  it.each([
    {
      when: 'the last portion passes the limit by its half',
      line: lineOf(4.5, 'by_weight', 0.5, { max_quantity_per_sale: 2 }),
      faulty: false,
    },
    {
      when: 'it does so exactly',
      line: lineOf(4, 'by_weight', 0.2, { max_quantity_per_sale: 0.7 }),
      faulty: false,
    },
    {
      when: 'the weight is higher than that',
      line: lineOf(5, 'by_weight', 0.5, { max_quantity_per_sale: 2 }),
      faulty: true,
    },
    {
      when: 'pieces are paid by weight',
      line: lineOf(5, 'weight_by_unit', 0.5, { max_quantity_per_sale: 2 }),
      faulty: true,
    },
    {
      when: 'the weight is all that is in stock',
      line: lineOf(3, 'by_weight', 0.1, { quantity: 0.3 }),
      faulty: false,
    },
    {
      when: 'units reach the limit',
      line: lineOf(3, 'regular', 1, { max_quantity_per_sale: 3 }),
      faulty: false,
    },
    {
      when: 'units pass the limit',
      line: lineOf(4, 'regular', 1, { max_quantity_per_sale: 3 }),
      faulty: true,
    },
    { when: 'units pass the stock', line: lineOf(4, 'regular', 1, { quantity: 3 }), faulty: true },
    { when: 'nobody counts the stock', line: lineOf(4, 'regular', 1, { quantity: 3 }, false), faulty: false },
    { when: 'the stock is unknown', line: lineOf(4, 'regular', 1, { quantity: 0 }), faulty: false },
    {
      when: 'the store does not sell it now',
      line: lineOf(1, 'regular', 1, { is_available: false }),
      faulty: true,
    },
  ])('finds $faulty when $when', ({ line, faulty }) => {
    // The same line goes in twice, because a product with several lines must be reported once.
    expect(faultyProducts([line, line], true)).toEqual(faulty ? ['7'] : []);
  });

  it('finds what the store does not keep, once the lines were read for it', () => {
    const elsewhere = lineOf(1, 'regular', 1, {});
    elsewhere.product.inventory![0]!.warehouse = new WarehouseModel(store, { id: '2' });
    // Until the lines are read for the chosen store, a missing record proves nothing.
    expect(faultyProducts([elsewhere], false)).toEqual([]);
    expect(faultyProducts([elsewhere], true)).toEqual(['7']);
  });

  it('passes over discounts and products whose stock is not loaded', () => {
    const unknown = lineOf(9, 'regular', 1, {});
    unknown.product.inventory = undefined;
    // The second line has no product, so it must be filtered out before its product's id is read.
    expect(faultyProducts([unknown, new CartItemModel(store, { id: '71' })], true)).toEqual([]);
  });
});
