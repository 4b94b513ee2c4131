import { createHash, randomBytes, randomUUID } from 'node:crypto';
import { sign, verify } from 'hono/jwt';
import type { Entry, World } from './world.ts';

/** Made anew at every start: tokens of an earlier run count as no token. */
const SECRET = randomBytes(32).toString('hex');
const LIFETIME = 365 * 24 * 60 * 60;

/** What a token says. */
export interface Session {
  user_id: string;
  /** Tells it from the user's other tokens. */
  jti: string;
  /** Names the password under which it was given. */
  password: string;
}

export function tokenFor(user: Entry): Promise<string> {
  const session: Session = { user_id: user.id, jti: randomUUID(), password: markOf(user) };
  return sign({ ...session, exp: Math.floor(Date.now() / 1000) + LIFETIME }, SECRET, 'HS256');
}

/** What the request's token says; undefined for visitors. */
export async function sessionOf(request: Request): Promise<Session | undefined> {
  const [, token] = /^Bearer (.+)$/.exec(request.headers.get('Authorization') ?? '') ?? [];
  if (!token) return undefined;
  try {
    return (await verify(token, SECRET, 'HS256')) as unknown as Session;
  } catch {
    return undefined;
  }
}

/** A new password ends every session of its user but the one that set it. */
export const isOpen = ({ jti, password }: Session, user: Entry): boolean =>
  !endedSessions(user).includes(jti) && (password === markOf(user) || jti === user['kept_session']);

/** Signs out: the token itself would be good for a year. */
export function endSession({ jti }: Session, user: Entry, world: World): void {
  world.change('User', user.id, { ended_sessions: [...endedSessions(user), jti] });
}

const endedSessions = (user: Entry) => (user['ended_sessions'] ?? []) as readonly string[];

const markOf = (user: Entry) =>
  createHash('sha256').update(String(user['password'])).digest('base64url').slice(0, 16);
