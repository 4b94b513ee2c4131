/** One entry of the server's `errors`. `status` and `code` are texts such as "404". */
export interface ServerError {
  detail?: string;
  status?: string;
  code?: string;
  [member: string]: unknown;
}

/** Why a request to the server failed: the HTTP status (0 without an answer) and what the server says. */
export class ErrorResponse extends Error {
  override readonly name = 'ErrorResponse';

  constructor(
    readonly status: number,
    readonly errors: ServerError[] = [],
    options?: ErrorOptions,
  ) {
    super(
      errors.map((error) => error.detail).find(Boolean) ?? `Request failed with status ${status}`,
      options,
    );
  }

  /** Whether the server may have carried out the request: no answer came, or a server error. */
  get leavesDoubt(): boolean {
    return this.status === 0 || this.status >= 500;
  }

  /** The texts that the server has for the user. */
  get details(): string[] {
    return this.errors.map((error) => error.detail ?? '').filter((detail) => detail !== '');
  }

  /** Whether the first error is of this kind, as the server names it in `status` or `code`. */
  is(kind: string): boolean {
    const [first] = this.errors;
    return first?.status === kind || first?.code === kind;
  }
}
