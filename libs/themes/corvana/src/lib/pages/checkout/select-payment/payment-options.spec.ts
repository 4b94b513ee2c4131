/*
 * Checks the rules for payments without a page: which methods suit an order, how much is held on a
 * card, and how typed digits become money.
 */
import type { PaymentMethodModel } from '@qov/plugins/store';
import { holdNotice } from '../hold-notice';
import { asMoney, holdFor, suits } from './payment-options';

describe('payment options', () => {
  const PURCHASE = { total: 150, quantity: 3, isPickup: false };

  it.each([
    { when: 'it has no limits', limits: {}, offered: true },
    {
      when: 'its limits are zero',
      limits: { maximum_order_price: 0, maximum_items_quantity: '0' },
      offered: true,
    },
    {
      when: 'the order just meets them',
      limits: { minimum_order_price: '150.00', maximum_order_price: 150, minimum_items_quantity: 3 },
      offered: true,
    },
    { when: 'the order is too small', limits: { minimum_order_price: '150.01' }, offered: false },
    { when: 'there is too much in it', limits: { maximum_items_quantity: 2 }, offered: false },
    { when: 'it is for those who come', limits: { shipping_methods_allowed: 'pickup' }, offered: false },
  ])('offers a method: $offered, when $when', ({ limits, offered }) => {
    // The limits are spread last, so a case can also replace the allowed shipping methods.
    const method = { shipping_methods_allowed: 'delivery_and_pickup', ...limits } as PaymentMethodModel;
    expect(suits(method, PURCHASE)).toBe(offered);
  });

  // A tenth of 150 is 15, so the minimum of 20 applies; at 200 both are equal. Only above that
  // does the notice speak of 10%.
  it.each([
    { total: 150, extra: 20, told: 'R$ 170,00 (R$ 20,00 acima' },
    { total: 200, extra: 20, told: 'R$ 220,00 (R$ 20,00 acima' },
    { total: 1234.5, extra: 123.45, told: 'R$ 1.357,95 (10% acima' },
  ])('holds $extra more for $total, and says so', ({ total, extra, told }) => {
    expect(holdFor(total)).toBeCloseTo(extra);
    expect(holdNotice(total, holdFor(total), true).replaceAll('\u00a0', ' ')).toContain(told);
  });

  it('fills in money from the right, and takes it back to nothing owed', () => {
    // Each digit is added to the text already formatted, as in the field: "R$ 0,15" and 0 leave
    // the digits 0150, which is 1,50.
    const typed = [...'15000'].reduce<string[]>(
      (all, digit) => [...all, asMoney((all.at(-1) ?? '') + digit)],
      [],
    );
    expect(typed).toEqual(['R$ 0,01', 'R$ 0,15', 'R$ 1,50', 'R$ 15,00', 'R$ 150,00']);
    expect(['R$ 0,0', 'R$ 15,0x', 'a'].map(asMoney)).toEqual(['R$ 0,00', 'R$ 1,50', '']);
  });
});
