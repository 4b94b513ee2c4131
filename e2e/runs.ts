import type { StoreServer } from './fixture.ts';

export const DIEGO = '7';
/** Orders that wait for a driver. */
export const ANA = '5025';
export const LUCIA = '5026';

/** A run of Diego's with the stops of Ana and Lúcia, in this state. */
export async function createRun(server: StoreServer, ...states: [ana: string, lucia: string]) {
  const isDraft = states[0] === 'draft';
  const status = isDraft ? 'draft' : 'in_progress';
  const run = await server.create('Delivery', { user: DIEGO, status, position_index: 0 });
  const lines = [];
  for (const [place, order] of [ANA, LUCIA].entries()) {
    const position = isDraft ? null : place;
    const values = { order, delivery_list: run.id, status: states[place], position, images: [] };
    lines.push(await server.create('DeliveryLine', values));
    if (!isDraft) await server.change('Order', order, { status: 'shipped', deliveryman_assigned: DIEGO });
  }
  return { run: run.id, ana: lines[0]!.id, lucia: lines[1]!.id };
}
