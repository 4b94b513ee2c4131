import type { Call, Entry, Values, World } from './extension.ts';
import { cents } from './prices.ts';

export const addCharge = (order: Entry, world: World, values: Values): Entry =>
  world.add('Transaction', {
    order: order.id,
    user: order.user,
    payment_method: order.payment_method,
    class_type: 'charge',
    hold_amount: 0,
    captured_amount: 0,
    refund_amount: 0,
    created: new Date().toISOString(),
    ...values,
  });

const lastCharge = (order: Entry, world: World) => world.with('Transaction', 'order', order.id).at(-1);

/**
 * Settles the payment of an order that has been picked. A card is charged up to the amount on hold. Other payments
 * were made in advance, and any excess is refunded. A missing amount is collected when the goods are handed over.
 */
export function chargePicked(order: Entry, total: number, world: World): void {
  const charge = lastCharge(order, world);
  if (charge?.status !== 'success') return;
  const hold = Number(charge.hold_amount);
  const captured_amount = hold ? Math.min(total, hold) : Number(charge.captured_amount);
  const missing_amount = cents(total - captured_amount);
  world.change('Transaction', charge.id, { captured_amount, refund_amount: Math.max(0, -missing_amount) });
  if (missing_amount <= 0) return;
  addCharge(order, world, { status: 'pending', total: missing_amount });
  const extra_data = { ...(order.extra_data as object), missing_amount };
  world.change('Order', order.id, { extra_data });
}

/** Records that a member of staff has received the amount that was still due. */
export function collectDue(order: Entry, total: number, { world, user }: Call): void {
  const charge = lastCharge(order, world);
  if (charge?.status === 'success') return;
  const { missing_amount: due = total, ...extra_data } = order.extra_data as { missing_amount?: number };
  const paid = {
    status: 'success',
    total: due,
    captured_amount: due,
    extra_data: { offline: `Recebido por ${user!.first_name} ${user!.last_name}` },
  };
  if (charge?.status === 'pending') world.change('Transaction', charge.id, paid);
  else addCharge(order, world, paid);
  world.change('Order', order.id, { extra_data });
}
