/** The claims of a sign-in token that the app reads. */
export interface TokenPayload {
  user_id?: string | number;
  /** Seconds since 1970 in UTC. */
  exp?: number;
  two_factor_authentication_authorized?: boolean;
  [member: string]: unknown;
}

/** A token from the server is no JWT or, where `requireValidToken` is set, is missing or has expired. */
export class MalformedTokenError extends Error {
  override readonly name = 'MalformedTokenError';

  constructor(options?: ErrorOptions) {
    super('O servidor enviou um acesso inválido.', options);
  }
}

/** A JWT, or no token at all. Its signature is for the server to check. */
export class AuthToken {
  readonly payload: TokenPayload | null;

  constructor(readonly value = '') {
    this.payload = value ? readPayload(value) : null;
  }

  isValid(): boolean {
    if (!this.payload) return false;
    const { exp } = this.payload;
    return exp === undefined || exp * 1000 > Date.now();
  }
}

function readPayload(value: string): TokenPayload {
  const [, payload, signature] = value.split('.');
  try {
    if (!payload || signature === undefined) throw new TypeError('A token has three parts');
    const bytes = atob(payload.replace(/-/g, '+').replace(/_/g, '/'));
    const text = new TextDecoder().decode(Uint8Array.from(bytes, (byte) => byte.charCodeAt(0)));
    const read: unknown = JSON.parse(text);
    if (typeof read !== 'object' || read === null) throw new TypeError('A payload is an object');
    return read as TokenPayload;
  } catch (cause) {
    throw new MalformedTokenError({ cause });
  }
}
