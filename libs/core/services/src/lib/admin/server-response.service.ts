import { inject, Injectable, RESPONSE_INIT } from '@angular/core';

/** The response of a page that is rendered on a server. In the app there is none, and nothing happens. */
@Injectable({ providedIn: 'root' })
export class ServerResponse {
  private readonly response = inject(RESPONSE_INIT, { optional: true });

  setNotFound(message = 'not found'): void {
    this.setStatus(404, message);
  }

  setStatus(code: number, message?: string): void {
    if (!this.response) return;
    this.response.status = code;
    if (message) this.response.statusText = message;
  }

  // This app doesn't use the members below.

  getHeader(key: string): string | undefined {
    return new Headers(this.response?.headers).get(key) ?? undefined;
  }

  setHeader(key: string, value: string): void {
    if (!this.response) return;
    const headers = new Headers(this.response.headers);
    headers.set(key, value);
    this.response.headers = headers;
  }

  /** Adds a value to a header that holds a list, unless the list has it. */
  appendHeader(key: string, value: string, delimiter = ','): void {
    const current = this.getHeader(key);
    const values = current ? [...current.split(delimiter), value] : [value];
    this.setHeader(key, [...new Set(values)].join(delimiter));
  }
}
