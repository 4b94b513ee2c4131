/*
 * Runs the payment service against a fake HTTP backend. Each test starts a call without awaiting
 * it, answers the requests that the call makes, and only then awaits the result. The service and
 * the data store come from one injector, so the order made in the set-up belongs to the store that
 * the service uses.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { BrevaneDataStore } from '@qov/core/services';
import { UserModel } from '@qov/core/users';
import { OrderModel } from '../models/Order.model';
import { StorePaymentService } from './store-payment.service';

describe('StorePaymentService', () => {
  let payments: StorePaymentService;
  let store: BrevaneDataStore;
  let server: HttpTestingController;
  let order: OrderModel;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
    payments = TestBed.inject(StorePaymentService);
    store = TestBed.inject(BrevaneDataStore);
    server = TestBed.inject(HttpTestingController);
    order = store.createRecord(OrderModel, { id: '5', total: 80, payment_m_id: '7' });
  });
  // Fails a test that leaves a request unanswered.
  afterEach(() => server.verify());

  // Only the last transaction counts: a success after an error pays the order, a pending one after
  // a success doesn't, and an empty list has no last one.
  it.each([
    { statuses: ['error', 'success'], payed: true },
    { statuses: ['success', 'pending'], payed: false },
    { statuses: [], payed: false },
  ])('takes an order with the transactions $statuses as paid: $payed', async ({ statuses, payed }) => {
    const answer = payments.isOrderPayed(order);
    server
      .expectOne('/api/store/transaction?filter[order]=5')
      .flush({ data: statuses.map((status, id) => ({ type: 'Transaction', id, attributes: { status } })) });
    expect(await answer).toBe(payed);
  });

  // A broken connection has status 0. The promise must reject, as false would mean unpaid.
  it('does not take an order as unpaid when its transactions cannot be read', async () => {
    const answer = payments.isOrderPayed(order);
    server.expectOne('/api/store/transaction?filter[order]=5').error(new ProgressEvent('error'));
    await expect(answer).rejects.toMatchObject({ status: 0 });
  });

  it('records money that staff received, without an amount the total of the order', async () => {
    const staff = store.createRecord(UserModel, { id: '3', first_name: 'Ana', last_name: 'Lima' });
    // An amount of 0 is falsy, so the order's total of 80 is recorded.
    const saved = payments.createPayedTransaction(order, staff, 0);
    server.expectOne('/api/store/payment/7').flush({ data: { type: 'PaymentOffline', id: '7' } });
    // The service goes on in a microtask once the payment method has arrived; before that, the
    // second request doesn't exist yet.
    await Promise.resolve();
    const request = server.expectOne('/api/store/transaction');
    // The payment method is sent as PaymentMethod, though the server called it PaymentOffline.
    expect(request.request.body.data).toEqual({
      type: 'Transaction',
      attributes: {
        status: 'success',
        class_type: 'charge',
        captured_amount: 80,
        hold_amount: 0,
        extra_data: { offline: 'Pagamento offline, recebido por: Ana Lima, user_id: 3' },
      },
      relationships: {
        order: { data: { type: 'Order', id: '5' } },
        payment_method: { data: { type: 'PaymentMethod', id: '7' } },
      },
    });
    request.flush({ data: { type: 'Transaction', id: '11' } });
    expect((await saved).id).toBe('11');
  });
});
