import type { OrderState } from '@qov/plugins/store';
import * as icons from 'ionicons/icons';
import { done, orderSteps, type OrderStep } from './order-steps';

const nameOf = ({ icon }: OrderStep) => Object.entries(icons).find(([, drawing]) => drawing === icon)?.[0];

it.each<[OrderState, string]>([
  ['draft', ''],
  ['awaiting_payment', 'Aguardando Pagamento (time)'],
  ['awaiting_fulfillment', 'Pago (checkmark), Aguardando Separação (time)'],
  ['awaiting_pickup', 'Pago (checkmark), Separação Realizada (checkmark), Aguardando Retirada (time)'],
  [
    'completed',
    'Pago (checkmark), Separação Realizada (checkmark), Aguardando Retirada (time), ' +
      'Retirada em progresso (checkmark), Retirada Realizada (checkmark), Pedido Completo (checkmark)',
  ],
  ['disputed', 'Pedido em Disputa (closeCircle)'],
  ['manual_verification', 'Pedido em Análise (alertCircle)'],
  ['lost' as OrderState, ''],
])('tells of an order that is %s: %s', (status, told) => {
  const steps = orderSteps(status, 'Retirada', done('Pago'));
  expect(steps.map((step) => `${step.text} (${nameOf(step)})`).join(', ')).toBe(told);
});
