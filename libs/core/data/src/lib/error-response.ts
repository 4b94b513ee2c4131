import { HttpErrorResponse } from '@angular/common/http';
import { catchError, throwError, type Observable, type OperatorFunction } from 'rxjs';

/** One entry of the server's `errors`. */
export interface ServerError {
  detail?: string;
  status?: string | number;
  code?: string | number;
  [member: string]: unknown;
}

/** A proxy answers so when it can't reach the server behind it. */
const BAD_GATEWAY = 502;

/** The API server refuses a user or a record with these. Proxies send them too, with pages of their own. */
const SENT_BY_PROXIES = [403, 404, 410];

/** 4xx statuses after which the same request may succeed later: "request timeout" and "too many requests". */
const PASSING = [408, 429];

/**
 * Why a request to the server failed: the HTTP status (0 without an answer) and what the server says. `whyFailed` reads
 * it from whatever was thrown. `docs/architecture.md` has a table of the getters.
 */
export class ErrorResponse extends Error {
  override readonly name = 'ErrorResponse';

  constructor(
    readonly status: number,
    readonly errors: ServerError[] = [],
    options?: ErrorOptions,
  ) {
    super(errors.find(({ detail }) => detail)?.detail ?? `Request failed with status ${status}`, options);
  }

  /**
   * Reads a failed answer as Angular passes it on. The API server writes JSON. A refusal without it is a proxy's
   * page and says nothing about the user or the record: it counts as a bad gateway.
   */
  static of(answer: { status: number; error: unknown }): ErrorResponse {
    const { status, error: body } = answer;
    const { errors, detail } = Object(body) as { errors?: unknown; detail?: unknown };
    const entries = (Array.isArray(errors) ? errors : detail ? [{ detail }] : []) as ServerError[];
    return new ErrorResponse(
      SENT_BY_PROXIES.includes(status) && !(body instanceof Object) ? BAD_GATEWAY : status,
      entries.map((entry) => ({ ...entry, detail: wordsIn(entry.detail) || undefined })),
      { cause: answer },
    );
  }

  /** Whether the connection failed, or the answer took too long. */
  get hasNoAnswer(): boolean {
    return this.status === 0;
  }

  /** Whether the server may have carried out the request: no answer came, an unreadable one, or a server error. */
  get leavesDoubt(): boolean {
    return this.status < 300 || this.status >= 500;
  }

  /** Whether the server has refused the request, so that repeating it is useless. */
  get isRefused(): boolean {
    return this.status >= 400 && this.status < 500 && !PASSING.includes(this.status);
  }

  /** Whether the request needs a new sign-in. */
  get isSignedOut(): boolean {
    return this.status === 401;
  }

  /** Whether the user is signed in, but lacks the permission. */
  get isForbidden(): boolean {
    return this.status === 403;
  }

  /** Whether the server itself says that there is no such record. */
  get isNotFound(): boolean {
    return this.status === 404 || this.is('404');
  }

  /** Whether there is no such record for this user: it doesn't exist, or is somebody else's. */
  get isInaccessible(): boolean {
    return this.isForbidden || this.isNotFound;
  }

  /** The texts that the server has for the user. */
  get details(): string[] {
    return this.errors.flatMap(({ detail }) => detail || []);
  }

  /** Whether the server names this kind of error, in `status` or `code`. */
  is(kind: string): boolean {
    return this.errors.some(({ status, code }) => [status, code].map(String).includes(kind));
  }
}

/**
 * Why a request failed, read from what was thrown: the data store throws an `ErrorResponse`, the sign-in and upload
 * services Angular's `HttpErrorResponse`. For any other error, such as a fault of the app, and for undefined the status
 * is NaN: all getters are then false.
 */
export function whyFailed(failure: unknown): ErrorResponse {
  if (failure instanceof HttpErrorResponse) return ErrorResponse.of(failure);
  return failure instanceof ErrorResponse ? failure : new ErrorResponse(NaN);
}

/** Goes on with another stream if the server has no such record. Other failures pass. */
export const ifNotFound = <T, Next>(next: () => Observable<Next>): OperatorFunction<T, T | Next> =>
  catchError((failure: unknown) => (whyFailed(failure).isNotFound ? next() : throwError(() => failure)));

/** The text of a reason, which may also be a list, or an object with the reasons for each field. */
export function wordsIn(reason: unknown): string {
  if (typeof reason === 'string') return reason;
  return Object.values(reason ?? {})
    .map(wordsIn)
    .filter(Boolean)
    .join('\n');
}
