import { TestBed } from '@angular/core/testing';
import { AlertController } from '@ionic/angular/alert-controller';
import { PopoverController } from '@ionic/angular/popover-controller';
import { BarcodeScanner } from '@qov/core/services';
import { WidgetAddVoucherComponent } from './widget-add-voucher.component';

describe('WidgetAddVoucherComponent', () => {
  it.each([
    { when: 'a code is scanned, whole', scan: async () => 'abc123def456', given: 'ABC123DEF456' },
    { when: 'the camera is closed', scan: async () => undefined },
    {
      when: 'the scanner fails',
      scan: () => Promise.reject(new Error('No camera')),
      message: 'Ocorreu um erro na leitura do código de barras, por favor tente novamente.',
    },
    { when: 'there is no phone', message: 'Opção disponível apenas para celulares' },
  ])('gives "$given" and says "$message" when $when', async ({ scan, given, message }) => {
    const dismiss = vi.fn();
    const create = vi.fn(async () => ({ present: async () => {} }));
    TestBed.configureTestingModule({
      providers: [
        { provide: PopoverController, useValue: { dismiss } },
        { provide: AlertController, useValue: { create } },
        { provide: BarcodeScanner, useValue: { isAvailable: Boolean(scan), scan } },
      ],
    });
    const popover = TestBed.createComponent(WidgetAddVoucherComponent).componentInstance;
    await popover.scanVoucher();
    popover.sendVoucherToCart();
    expect(dismiss.mock.calls).toEqual(given ? [[given]] : []);
    expect(create.mock.calls).toEqual(message ? [[expect.objectContaining({ message })]] : []);
  });
});
