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

/** Why a request to the server failed: the HTTP status (0 without an answer) and what the server says. */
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

  /** Whether the server may have carried out the request: no answer came, an unreadable one, or a server error. */
  get leavesDoubt(): boolean {
    return this.status < 300 || this.status >= 500;
  }

  /** Whether the server itself says that there is no such record, or none for this user. */
  get isNotFound(): boolean {
    return this.status === 404 || this.is('404');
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

/** The text of a reason, which may also be a list, or an object with the reasons for each field. */
export function wordsIn(reason: unknown): string {
  if (typeof reason === 'string') return reason;
  return Object.values(reason ?? {})
    .map(wordsIn)
    .filter(Boolean)
    .join('\n');
}
