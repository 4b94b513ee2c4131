import { HttpErrorResponse, HttpResponse, type HttpInterceptorFn } from '@angular/common/http';
import { from } from 'rxjs';

/** What index.html has asked of the API already, by address. */
const asked = (globalThis as { asked?: Record<string, Promise<Response>> }).asked ?? {};

/** Takes over the answers that the start page asked for while this code was still on its way. */
export const EarlyAnswers: HttpInterceptorFn = (request, next) => {
  const answer = asked[request.urlWithParams];
  if (!answer) return next(request);
  // Whoever asks again wants to know anew.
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
