import type { HttpHeaders, HttpInterceptorFn } from '@angular/common/http';
import { inject, Injector } from '@angular/core';
import { whyFailed } from '@qov/core/data';
import { AuthUserService, goesToApi, isAbsolute, TokenStorage } from '@qov/core/services';
import { tap } from 'rxjs';

const FILE_SUFFIX = /\.[a-z\d]{1,5}$/i;

/** Adds missing slashes around request paths, but none after a file name, and the sign-in token for the API. */
export const AppHttpInterceptor: HttpInterceptorFn = (request, next) => {
  const url = withSlashAtEnd(isAbsolute(request.url) ? request.url : `/${request.url.replace(/^\//, '')}`);
  let headers = request.headers.set('Accept-Language', navigator.language || 'pt-br');
  if (!headers.has('Accept')) headers = headers.set('Accept', 'application/vnd.api+json');
  // Callers mark public requests with 'none'.
  const isPublic = headers.get('Authorization') === 'none';
  headers = isPublic ? headers.delete('Authorization') : authorize(headers, url);
  const sent = next(request.clone({ url, headers }));
  if (isPublic) return sent;
  const injector = inject(Injector);
  return sent.pipe(
    tap({
      error: (failure: unknown) => {
        // Inject on demand: the constructor of `AuthUserService` sends a request itself, which would be circular.
        if (whyFailed(failure).isSignedOut) injector.get(AuthUserService).checkSession();
      },
    }),
  );
};

function withSlashAtEnd(url: string): string {
  const [path, ...query] = url.split('?') as [string, ...string[]];
  if (!path || path.endsWith('/') || FILE_SUFFIX.test(path)) return url;
  const search = query.join('?');
  return search ? `${path}/?${search}` : `${path}/`;
}

function authorize(headers: HttpHeaders, url: string): HttpHeaders {
  const token = inject(TokenStorage).get();
  return token.isValid() && goesToApi(url) ? headers.set('Authorization', `Bearer ${token.value}`) : headers;
}
