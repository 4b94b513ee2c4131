import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';
import { provideIonicAngular } from '@ionic/angular/provide';
import { addModels, AnalyticsService, PhoneApp } from '@qov/core/services';
import { CATALOG_MODELS, ORDER_MODELS, ShoppingCartService } from '@qov/plugins/store';
import { Subject } from 'rxjs';
import { FakeDialogs } from '../../../kit/fake-dialogs.testing';
import { OrderSuccessPage } from './order-success.page';

addModels(CATALOG_MODELS, ORDER_MODELS);

const line = (id: string, attributes: object) => ({
  type: 'OrderLine',
  id,
  attributes: { product_sku: `sku ${id}`, quantity: 3, ...attributes },
});
const LINES = [
  line('1', { product_unit_type: 'by_weight', product_weight: '0.500' }),
  line('2', { product_unit_type: 'regular', product_weight: '5.000' }),
];
const ORDER = {
  data: {
    type: 'Order',
    id: '9',
    attributes: { order_num: '48039', total: 47.7, extra_data: { savings: 5 }, discount_amount: -3.5 },
    relationships: { lines: { data: LINES.map(({ type, id }) => ({ type, id })) } },
  },
  included: LINES,
};

it('goes on asking for the order, and then tells the trackers once and lets the back button lead to it', async () => {
  const presses = new Subject<void>();
  const analytics = { pixelEvent: vi.fn(), firebasePlacedOrder: vi.fn() };
  const navigateRoot = vi.fn(async () => true);
  const endWaitForOrder = vi.fn();
  const dialogs = new FakeDialogs();
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      provideIonicAngular(),
      { provide: AnalyticsService, useValue: analytics },
      dialogs.provider,
      { provide: ShoppingCartService, useValue: { endWaitForOrder } },
      { provide: NavController, useValue: { navigateRoot } },
      {
        provide: PhoneApp,
        useValue: { onBackButton: (_priority: number, press: () => void) => presses.subscribe(press) },
      },
    ],
  });
  const page = TestBed.createComponent(OrderSuccessPage);
  page.componentRef.setInput('id', '9');
  const shown = () => (page.nativeElement as HTMLElement).textContent.replace(/\s+/g, ' ');
  const answer = async (
    ...[body, options]: Parameters<ReturnType<HttpTestingController['expectOne']>['flush']>
  ) => {
    page.detectChanges();
    const server = TestBed.inject(HttpTestingController);
    server.expectOne(({ url }) => url.includes('store/order/9')).flush(body, options);
    await page.whenStable();
  };

  await answer(null, { status: 404, statusText: 'Not found' });
  // The wait goes on, so that the app looks for the order again when it next starts.
  expect(endWaitForOrder).not.toHaveBeenCalled();

  page.componentInstance['order'].reload();
  await answer(null, { status: 503, statusText: 'Busy' });
  presses.next();
  expect(endWaitForOrder).toHaveBeenCalledOnce();
  expect(shown()).toContain('Seu pedido está feito');
  expect(navigateRoot).not.toHaveBeenCalled();

  page.componentInstance['order'].reload();
  await answer(ORDER);
  expect(shown()).toMatch(/Você economizou R\$8.50.*#48039/);
  expect(analytics.pixelEvent).toHaveBeenCalledExactlyOnceWith(
    'Purchase',
    expect.objectContaining({
      num_items: 2,
      contents: [
        { id: 'sku 1', quantity: 1.5 },
        { id: 'sku 2', quantity: 3 },
      ],
    }),
  );
  vi.spyOn(dialogs, 'withdraw').mockResolvedValueOnce(true);
  presses.next();
  await page.whenStable();
  expect(navigateRoot).not.toHaveBeenCalled();
  presses.next();
  await page.whenStable();
  expect(navigateRoot).toHaveBeenCalledExactlyOnceWith(['/cdash/order-details', '9'], expect.anything());
});
