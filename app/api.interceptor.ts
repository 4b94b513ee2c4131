import type { HttpInterceptorFn } from '@angular/common/http';
import { apiHost, isAbsolute } from '@qov/core/services';

const NO_CACHE = {
  'Cache-Control': 'no-cache, no-store, must-revalidate, post-check=0, pre-check=0',
  Pragma: 'no-cache',
  Expires: '0',
};

/** Puts the API host in front of relative URLs, and asks all HTTP caches to leave the answer to the server. */
export const ApiInterceptor: HttpInterceptorFn = (request, next) => {
  const url = isAbsolute(request.url) ? request.url : apiHost() + request.url;
  return next(request.clone({ url, setHeaders: NO_CACHE }));
};
