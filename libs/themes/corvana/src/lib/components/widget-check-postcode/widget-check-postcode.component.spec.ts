/*
 * Submits a postal code against a fake HTTP backend and checks the messages and the closing value
 * for each kind of answer. A clear no closes the popover without a code, while a missing answer
 * leaves it open.
 */
import { provideHttpClient } from '@angular/common/http';
import {
  HttpTestingController,
  provideHttpClientTesting,
  type TestRequest,
} from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { FakeDialogs } from '../../kit/fake-dialogs.testing';
import { WidgetCheckPostcodeComponent } from './widget-check-postcode.component';

describe('WidgetCheckPostcodeComponent', () => {
  const served = (request: TestRequest) => request.flush({ data: { type: 'ShippingMethod', id: '1' } });
  // A successful answer without a record has no id, which the component counts as a refusal.
  const nobody = (request: TestRequest) => request.flush({ data: null });
  const refused = (request: TestRequest) => request.flush({}, { status: 404, statusText: 'Not found' });
  const NOBODY = /Não entregamos para esse CEP/;
  // A network error carries no HTTP status, unlike the 503 below, but both must end in the
  // connection message.
  const lost = (request: TestRequest) => request.error(new ProgressEvent('error'));
  const broken = (request: TestRequest) => request.flush(null, { status: 503, statusText: 'Unavailable' });

  it.each([
    { when: 'the store delivers there', answer: served, closedWith: ['01310100'] },
    { when: 'nobody delivers there', answer: nobody, says: NOBODY, closedWith: [undefined] },
    { when: 'the server refuses', answer: refused, says: NOBODY, closedWith: [undefined] },
    {
      when: 'no answer came, which says nothing of the code',
      answer: lost,
      says: /^Falha de/,
      closedWith: [],
    },
    { when: 'the server is out of order', answer: broken, says: /^Falha de/, closedWith: [] },
  ])('says $says and closes with $closedWith when $when', async ({ answer, says, closedWith }) => {
    const dialogs = new FakeDialogs();
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideHttpClientTesting(), dialogs.provider],
    });
    const popover = TestBed.createComponent(WidgetCheckPostcodeComponent).componentInstance;
    // The bracket notation reaches the protected form.
    popover['form'].setValue({ postal_code: '01310-100' });
    // Not awaited yet: it settles only after the request below is answered.
    const check = popover.checkPostcode();
    const server = TestBed.inject(HttpTestingController);
    // expectOne throws while the request has not been sent, so waitFor repeats it. The URL holds
    // the digits without the hyphen.
    const request = await vi.waitFor(() =>
      server.expectOne(({ url }) =>
        url.endsWith('api/store/shipping-method/01310100/postal_code_availability/'),
      ),
    );
    expect(request.request.headers.get('Authorization')).toBe('none');
    answer(request);
    await check;
    // The progress text comes first in every case.
    expect(dialogs.said).toEqual(['Verificando', ...(says ? [expect.stringMatching(says)] : [])]);
    expect(dialogs.closedWith).toEqual(closedWith);
  });
});
