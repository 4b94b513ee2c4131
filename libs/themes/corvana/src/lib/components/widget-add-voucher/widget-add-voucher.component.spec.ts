/*
 * Runs the voucher popover against a fake scanner and fake dialogs, and checks the OK button, the
 * value it closes with and the message shown. Each row describes one outcome of a scan.
 */
import { TestBed } from '@angular/core/testing';
import { BarcodeScanner } from '@qov/core/services';
import { FakeDialogs } from '../../kit/fake-dialogs.testing';
import { WidgetAddVoucherComponent } from './widget-add-voucher.component';

describe('WidgetAddVoucherComponent', () => {
  // The first code has 12 characters, more than the input's maxlength of 9, and must still arrive
  // uncut. A row without `scan` makes isAvailable false, since Boolean(undefined) is false.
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
    const dialogs = new FakeDialogs();
    TestBed.configureTestingModule({
      providers: [
        dialogs.provider,
        { provide: BarcodeScanner, useValue: { isAvailable: Boolean(scan), scan } },
      ],
    });
    const view = TestBed.createComponent(WidgetAddVoucherComponent);
    const popover = view.componentInstance;
    await view.whenStable();
    await popover.scanVoucher();
    await view.whenStable();
    expect(view.nativeElement.querySelector('[type=submit]').disabled).toBe(!given);
    // Called directly, past the disabled button, to show that an empty form closes nothing.
    popover.sendVoucherToCart();
    expect(dialogs.closedWith).toEqual(given ? [given] : []);
    expect(dialogs.said).toEqual(message ? [`Ops.: ${message}`] : []);
  });
});
