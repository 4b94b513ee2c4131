import type { HttpHeaders, HttpInterceptorFn } from '@angular/common/http';
import { inject } from '@angular/core';
import { TokenStorage } from '@qov/core/services';
import { goesToApi, isAbsolute } from './api-host';

const FILE_SUFFIX = /\.[a-z\d]{1,5}$/i;

/** Lets callers write API paths loosely, and signs what goes to the API. */
export const AppHttpInterceptor: HttpInterceptorFn = (request, next) => {
  const url = withSlashAtEnd(isAbsolute(request.url) ? request.url : `/${request.url.replace(/^\//, '')}`);
  let headers = request.headers.set('Accept-Language', navigator.language || 'pt-br');
  if (!headers.has('Accept')) headers = headers.set('Accept', 'application/vnd.api+json');
  return next(request.clone({ url, headers: authorize(headers, url) }));
};

function withSlashAtEnd(url: string): string {
  const [path, ...query] = url.split('?') as [string, ...string[]];
  if (!path || path.endsWith('/') || FILE_SUFFIX.test(path)) return url;
  const search = query.join('?');
  return search ? `${path}/?${search}` : `${path}/`;
}

function authorize(headers: HttpHeaders, url: string): HttpHeaders {
  // Senders of public requests mark them so.
  if (headers.get('Authorization') === 'none') return headers.delete('Authorization');
  const token = inject(TokenStorage).get();
  return token.isValid() && goesToApi(url) ? headers.set('Authorization', `Bearer ${token.value}`) : headers;
}
