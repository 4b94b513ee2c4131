import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { Router } from '@angular/router';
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

describe('The confirmation of an order', () => {
  const analytics = { pixelEvent: vi.fn(), firebasePlacedOrder: vi.fn() };
  const navigateRoot = vi.fn(async () => true);
  const endWaitForOrder = vi.fn();
  const dialogs = new FakeDialogs();
  let presses: Subject<void>;
  let page: ComponentFixture<OrderSuccessPage>;

  const open = () => {
    presses = new Subject();
    vi.clearAllMocks();
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        provideIonicAngular(),
        { provide: AnalyticsService, useValue: analytics },
        dialogs.provider,
        { provide: ShoppingCartService, useValue: { endWaitForOrder, totalAskedFor: () => 40 } },
        { provide: NavController, useValue: { navigateRoot } },
        {
          provide: PhoneApp,
          useValue: { onBackButton: (_priority: number, press: () => void) => presses.subscribe(press) },
        },
      ],
    });
    page = TestBed.createComponent(OrderSuccessPage);
    page.componentRef.setInput('id', '9');
  };
  const element = () => page.nativeElement as HTMLElement;
  const answer = async (
    ...[body, options]: Parameters<ReturnType<HttpTestingController['expectOne']>['flush']>
  ) => {
    page.detectChanges();
    const server = TestBed.inject(HttpTestingController);
    server.expectOne(({ url }) => url.includes('store/order/9')).flush(body, options);
    await page.whenStable();
  };

  it('goes on asking for the order, and then tells the trackers once and lets the back button lead to it', async () => {
    open();
    const shown = () => element().textContent.replace(/\s+/g, ' ');
    await answer(null, { status: 503, statusText: 'Busy' });
    presses.next();
    expect(shown()).toContain('Seu pedido está feito');
    expect(navigateRoot).not.toHaveBeenCalled();

    page.componentInstance['order'].reload();
    await answer(ORDER);
    expect(shown()).toMatch(/Você economizou R\$8.50.*#48039 O total do pedido foi R\$47.70/);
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

  const OK = { status: 200, statusText: 'OK' };
  const MISSING = { status: 404, statusText: 'Not found' };
  const wait = () => vi.advanceTimersByTime(2000);
  const follow = () => element().querySelector('ion-button')!.click();
  const goBack = () => presses.next();

  it.each([
    { does: 'ends', when: 'after two seconds', act: wait, isSeen: true },
    { does: 'ends', when: 'at "Acompanhar Pedido"', act: follow, isSeen: true },
    { does: 'ends', when: 'at "back"', act: goBack, isSeen: true },
    { does: 'goes on', when: 'at first', act: () => vi.advanceTimersByTime(1000), isSeen: false },
    { does: 'goes on', when: 'under the loading block', isCovered: true, act: wait, isSeen: false },
    { does: 'goes on', when: 'at "back" under it', isCovered: true, act: goBack, isSeen: false },
    { does: 'goes on', when: 'on another page', isLeft: true, act: wait, isSeen: false },
    { does: 'goes on', when: 'in the background', isHidden: true, act: wait, isSeen: false },
    { does: 'goes on', when: 'for an order that is missing', status: MISSING, act: wait, isSeen: false },
  ])(
    '$does the wait for the order $when',
    async ({ isCovered, isHidden, isLeft, status = OK, act, isSeen }) => {
      const block = document.createElement('div');
      if (isCovered) block.id = 'main-loading';
      document.body.append(block);
      if (isHidden) vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');
      vi.useFakeTimers({ shouldAdvanceTime: true });
      try {
        open();
        await answer(status === OK ? ORDER : {}, status);
        if (isLeft) vi.spyOn(TestBed.inject(Router), 'url', 'get').mockReturnValue('/home');
        act();
        await Promise.resolve();
        expect(endWaitForOrder.mock.calls).toEqual(isSeen ? [['9']] : []);
      } finally {
        vi.useRealTimers();
        vi.restoreAllMocks();
        block.remove();
      }
    },
  );
});
