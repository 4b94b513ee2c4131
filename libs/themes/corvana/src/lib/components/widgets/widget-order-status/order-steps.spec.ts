import type { OrderState } from '@qov/plugins/store';
import { done, orderSteps } from './order-steps';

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
  ['disputed', 'Pedido em Disputa (close-circle)'],
  ['manual_verification', 'Pedido em Análise (alert-circle)'],
  ['lost' as OrderState, ''],
])('tells of an order that is %s: %s', (status, told) => {
  const steps = orderSteps(status, 'Retirada', done('Pago'));
  expect(steps.map(({ text, icon }) => `${text} (${icon})`).join(', ')).toBe(told);
});
