import { registerLocaleData } from '@angular/common';
import pt from '@angular/common/locales/pt';
import type { OrderLineModel, OrderState } from '@qov/plugins/store';
import { quantityOf } from './order-line.component';
import { done, orderSteps } from './order-steps';

registerLocaleData(pt);

it.each([
  { unit_type: 'by_weight', quantity: 2, picked: 0, shown: '1,000 Kg' },
  { unit_type: 'by_weight', quantity: 2, picked: 0.987, shown: '0,987 Kg' },
  { unit_type: 'weight_by_unit', quantity: 3, picked: 0, shown: '3' },
  { unit_type: 'weight_by_unit', quantity: 3, picked: 1.2, shown: '1,200 Kg' },
  { unit_type: 'regular', quantity: 3, picked: 2.5, shown: '3' },
  { unit_type: undefined, quantity: 2, picked: 0, shown: '2' },
])(
  'shows $quantity of $unit_type with $picked picked as $shown',
  ({ unit_type, quantity, picked, shown }) => {
    const product = unit_type && { unit_type, weight: '0.500' };
    expect(quantityOf({ product, quantity, quantity_fulfilled: picked } as OrderLineModel)).toBe(shown);
  },
);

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
