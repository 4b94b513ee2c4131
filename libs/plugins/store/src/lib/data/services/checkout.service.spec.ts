import { TestBed } from '@angular/core/testing';
import { provideHttpClient } from '@angular/common/http';
import { ErrorResponse } from '@qov/core/data';
import { AlertComponent, Overlays } from '@qov/themes/velmora';
import type { ShippingMethodModel } from '../models/ShippingMethod.model';
import { CheckoutService } from './checkout.service';

const method = (...ranges: [string, string][]) => ({
  store_postal_codes: ranges.map(([postal_code_start, postal_code_end]) => ({
    postal_code_start,
    postal_code_end,
  })),
});
const SAO_PAULO = method(['01000000', '05999999']);

describe('CheckoutService', () => {
  let service: CheckoutService;
  const present = vi.fn();
  const create = vi.fn(() => Promise.resolve({ present }));
  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), { provide: Overlays, useValue: { modals: { create } } }],
    });
    service = TestBed.inject(CheckoutService);
  });

  it.each([
    { code: '01310100', methods: [SAO_PAULO], reached: true, when: 'a range holds the code' },
    { code: '05999999', methods: [SAO_PAULO], reached: true, when: 'it is the last code of a range' },
    { code: '06000000', methods: [SAO_PAULO], reached: false, when: 'it lies behind the range' },
    { code: '01310-100', methods: [SAO_PAULO], reached: false, when: 'it is written with a dash' },
    { code: '99999999', methods: [SAO_PAULO, {}], reached: true, when: 'a method names no ranges' },
    { code: '01310100', methods: [method()], reached: false, when: 'the list of ranges is empty' },
    { code: '99999999', methods: [], reached: true, when: 'there are no methods' },
  ])('says $reached for $code when $when', ({ code, methods, reached }) => {
    expect(service.checkPostalCodeAvailability(code, methods as ShippingMethodModel[])).toBe(reached);
  });

  it.each([
    ['R$ 0,05', 0.05],
    ['R$ 1.234,50', 1234.5],
    ['', 0],
  ])('reads %s as money', (text, amount) => expect(service.changeButAsFloat(text)).toBe(amount));

  it('shows the reasons of a refusal', async () => {
    await service.showErrorAlert(new ErrorResponse(400, [{ detail: 'Produto sem estoque' }]));
    const content = expect.stringContaining('\nProduto sem estoque') as string;
    expect(create).toHaveBeenCalledExactlyOnceWith({
      component: AlertComponent,
      componentProps: { content },
    });
    expect(present).toHaveBeenCalledOnce();
  });
});
