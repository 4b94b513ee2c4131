import type { OrderState, TransactionModel } from '@qov/plugins/store';
import { alertCircle, checkmark, closeCircle, removeCircle, time } from 'ionicons/icons';

/** One line of an order's progress. */
export interface OrderStep {
  text: string;
  icon: string;
  /** Whether the step only keeps the place of one that is still loading. */
  isLoading?: boolean;
}

const waiting = (text: string): OrderStep => ({ text, icon: time });
const ended = (text: string): OrderStep => ({ text, icon: closeCircle });
export const done = (text: string): OrderStep => ({ text, icon: checkmark });

/** The step that tells whether the order's last transaction has paid it. `last` is undefined until it is loaded. */
export function paymentStep(last: TransactionModel | null | undefined): OrderStep {
  if (last?.status === 'success') return done('Pagamento Realizado');
  return { text: 'Aguardando Pagamento', icon: removeCircle, isLoading: last === undefined };
}

/** The steps of an order up to its current state. `payment` is the step for its payment. */
export function orderSteps(
  status: OrderState,
  travel: 'Entrega' | 'Retirada',
  payment: OrderStep,
): OrderStep[] {
  const ready = [payment, done('Separação Realizada'), waiting(`Aguardando ${travel}`)];
  const shipped = [...ready, done(`${travel} em progresso`)];
  const steps: Record<OrderState, OrderStep[]> = {
    draft: [],
    awaiting_payment: [waiting('Aguardando Pagamento')],
    awaiting_fulfillment: [payment, waiting('Aguardando Separação')],
    awaiting_shipment: ready,
    awaiting_pickup: ready,
    partially_shipped: [...ready, waiting('Parcialmente Entregue')],
    shipped,
    completed: [...shipped, done(`${travel} Realizada`), done('Pedido Completo')],
    cancelled: [ended('Pedido Cancelado')],
    refunded: [ended('Pedido Estornado')],
    partially_refunded: [ended('Pedido Parcialmente Estornado')],
    disputed: [ended('Pedido em Disputa')],
    manual_verification: [{ text: 'Pedido em Análise', icon: alertCircle }],
  };
  // The server may send a status that is not in this table.
  return steps[status] ?? [];
}
