import { createHash, randomBytes, randomUUID } from 'node:crypto';
import { sign, verify } from 'hono/jwt';
import type { Entry, World } from './world.ts';

/** New at every start of the server, which signs all users out. */
const SECRET = randomBytes(32).toString('hex');
const LIFETIME_SECONDS = 365 * 24 * 60 * 60;

/** The payload of a token. */
export interface Session {
  user_id: string;
  /** Id of the token, so that signing out ends this session alone. */
  jti: string;
  /** Fingerprint of the password that the user had when the token was issued. */
  password: string;
}

export function tokenFor(user: Entry): Promise<string> {
  const session: Session = { user_id: user.id, jti: randomUUID(), password: fingerprintOf(user) };
  return sign({ ...session, exp: Math.floor(Date.now() / 1000) + LIFETIME_SECONDS }, SECRET, 'HS256');
}

/** The payload of the request's token; undefined without a valid one. */
export async function sessionOf(request: Request): Promise<Session | undefined> {
  const [, token] = /^Bearer (.+)$/.exec(request.headers.get('Authorization') ?? '') ?? [];
  if (!token) return undefined;
  try {
    return (await verify(token, SECRET, 'HS256')) as unknown as Session;
  } catch {
    return undefined;
  }
}

/** Whether a session is still valid. A new password ends every session of its user but the one that set it. */
export const isOpen = ({ jti, password }: Session, user: Entry): boolean =>
  !endedSessions(user).includes(jti) && (password === fingerprintOf(user) || jti === user.kept_session);

/** Signs out. The token's signature stays valid for a year, so the user's record lists the ended sessions. */
export function endSession({ jti }: Session, user: Entry, world: World): void {
  world.change('User', user.id, { ended_sessions: [...endedSessions(user), jti] });
}

const endedSessions = (user: Entry) => (user.ended_sessions ?? []) as readonly string[];

const fingerprintOf = (user: Entry) =>
  createHash('sha256').update(String(user.password)).digest('base64url').slice(0, 16);
