import type { PaymentMethodModel } from '@qov/plugins/store';
import { PaymentBookService } from './payment-book.service';

const atTheDoor = {
  display_name: 'Cartão na entrega',
  payment_type: 'offline',
} as unknown as PaymentMethodModel;

it.each([
  { method: atTheDoor, choice: { cc_brand: 'Elo' }, told: { name: 'Cartão na entrega', detail: 'Elo' } },
  { choice: { cc_brand: 'Elo' }, told: { name: 'Cartão', detail: 'Elo' } },
  { choice: { change: 100 }, told: { name: 'Dinheiro', change: 100 } },
  { choice: {}, told: { name: undefined } },
])('names the payment $told.name, also without its method', ({ method, choice, told }) => {
  expect(new PaymentBookService().describe(method, choice)).toMatchObject(told);
});
