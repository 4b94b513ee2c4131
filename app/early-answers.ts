import { HttpErrorResponse, HttpResponse, type HttpInterceptorFn } from '@angular/common/http';
import { from } from 'rxjs';

/** The API requests that index.html has sent already, by URL. */
const asked = (globalThis as { asked?: Record<string, Promise<Response>> }).asked ?? {};

/** Answers a request with the response that index.html requested while the app's code was loading. */
export const EarlyAnswers: HttpInterceptorFn = (request, next) => {
  const answer = asked[request.urlWithParams];
  if (!answer) return next(request);
  // Each early response serves one request: a repeated one needs fresh data.
  delete asked[request.urlWithParams];
  return from(read(answer, request.url));
};

async function read(answer: Promise<Response>, url: string): Promise<HttpResponse<unknown>> {
  const response = await answer.catch((error: unknown) => {
    throw new HttpErrorResponse({ error, url, status: 0 });
  });
  const { ok, status, statusText } = response;
  const body: unknown = await response.json().catch(() => null);
  if (!ok || !body) throw new HttpErrorResponse({ error: body, url, status, statusText });
  return new HttpResponse({ body, url, status, statusText });
}
