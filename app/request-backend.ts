import {
  FetchBackend,
  HttpXhrBackend,
  type HttpBackend,
  type HttpEvent,
  type HttpRequest,
} from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { catchError, switchMap, throwError, timer, type Observable } from 'rxjs';

const isCartChange = ({ method, url }: HttpRequest<unknown>) =>
  method !== 'GET' && url.includes('/store/cart-item/');

/**
 * Sends changes of the cart's lines by `fetch`, which completes them even if the customer closes the app meanwhile.
 * All else goes by XHR: only that tells the progress of uploads.
 */
@Injectable()
export class RequestBackend implements HttpBackend {
  private readonly fetch = inject(FetchBackend);
  private readonly xhr = inject(HttpXhrBackend);

  handle(request: HttpRequest<unknown>): Observable<HttpEvent<unknown>> {
    if (!isCartChange(request)) return this.xhr.handle(request);
    return this.fetch.handle(request.clone({ keepalive: true })).pipe(
      // As a page is left, browsers report such requests as failed, though they complete them. The timer doesn't fire
      // any more then: the cart must not take the line for broken while it sends the last taps.
      catchError((failure: unknown) => timer(0).pipe(switchMap(() => throwError(() => failure)))),
    );
  }
}
