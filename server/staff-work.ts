import type { Call, Entry } from './extension.ts';
import { forbidden } from './refusal.ts';

const TAKEN = {
  collector_assigned: 'Esse Pedido já possui um separador.',
  packer_assigned: 'Esse Pedido já possui um empacotador.',
};

/** Who has begun an order ends it: two at the same shelves would undo each other's work. */
export function refuseSecond(work: keyof typeof TAKEN, order: Entry | undefined, call: Call): void {
  const first = order?.[work];
  if (first && first !== call.user?.id && !call.superuser) throw forbidden(TAKEN[work]);
}
