import { provideHttpClient } from '@angular/common/http';
import {
  HttpTestingController,
  provideHttpClientTesting,
  type TestRequest,
} from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { AlertController } from '@ionic/angular/alert-controller';
import { LoadingController } from '@ionic/angular/loading-controller';
import { PopoverController } from '@ionic/angular/popover-controller';
import { ConnectionGuard } from '../../guards/connection.guard';
import { WidgetCheckPostcodeComponent } from './widget-check-postcode.component';

describe('WidgetCheckPostcodeComponent', () => {
  const served = (request: TestRequest) => request.flush({ data: { type: 'ShippingMethod', id: '1' } });
  const nobody = (request: TestRequest) => request.flush({ data: null });
  const refused = (request: TestRequest) => request.flush(null, { status: 404, statusText: 'Not found' });
  const lost = (request: TestRequest) => request.error(new ProgressEvent('error'));

  it.each([
    { when: 'the store delivers there', answer: served, steps: ['close 01310100'] },
    { when: 'nobody delivers there', answer: nobody, steps: ['Não entregamos para esse CEP :(', 'close'] },
    { when: 'the server refuses', answer: refused, steps: ['Não entregamos para esse CEP :(', 'close'] },
    { when: 'no answer came, which says nothing of the code', answer: lost, steps: ['no connection'] },
  ])('ends with $steps when $when', async ({ answer, steps }) => {
    const taken: string[] = [];
    const overlay = { present: async () => {}, dismiss: async () => {} };
    const create = async ({ message, buttons }: { message: string; buttons: { handler: () => void }[] }) => ({
      present: async () => {
        taken.push(message);
        buttons[0].handler();
      },
    });
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        { provide: LoadingController, useValue: { create: async () => overlay } },
        { provide: AlertController, useValue: { create } },
        { provide: ConnectionGuard, useValue: { showAlert: async () => taken.push('no connection') } },
        {
          provide: PopoverController,
          useValue: { dismiss: async (code?: string) => taken.push(['close', code].join(' ').trim()) },
        },
      ],
    });
    const popover = TestBed.createComponent(WidgetCheckPostcodeComponent).componentInstance;
    popover['form'].setValue({ postal_code: '01310-100' });
    const check = popover.checkPostcode();
    const server = TestBed.inject(HttpTestingController);
    const request = await vi.waitFor(() =>
      server.expectOne(({ url }) =>
        url.endsWith('api/store/shipping-method/01310100/postal_code_availability/'),
      ),
    );
    expect(request.request.headers.get('Authorization')).toBe('none');
    answer(request);
    await check;
    expect(taken).toEqual(steps);
  });
});
