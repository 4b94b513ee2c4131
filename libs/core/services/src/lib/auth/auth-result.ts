import type { AuthToken } from './auth-token';

/** How a sign-in or another request of `AuthService` ended. A refusal is a result too, never a failed stream. */
export interface AuthResult {
  readonly success: boolean;
  /** The server's answer, or what was caught in its place. */
  readonly response: unknown;
  /** The path to go on to; null to stay. */
  readonly redirect: string | null;
  readonly errors: readonly string[];
  readonly messages: readonly string[];
  /** Only where the operation yields one. Keeping it in the token storage signs its user in. */
  readonly token?: AuthToken;
}
