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
  const payload = token ? await read(token) : undefined;
  return payload?.user_id ? (payload as unknown as Session) : undefined;
}

/** The payload of a token that this server has signed and that hasn't expired. */
const read = (token: string): Promise<Record<string, unknown> | undefined> =>
  verify(token, SECRET, 'HS256').catch(() => undefined);

/** A token that lets its holder set the user's password once. The server needs no memory for it. */
export const resetTokenFor = (user: Entry, milliseconds: number): Promise<string> =>
  sign(
    { resets: user.id, account: accountOf(user), exp: Math.floor((Date.now() + milliseconds) / 1000) },
    SECRET,
    'HS256',
  );

/** The user whose password a token may set, and whether it still may: once it has, `isNew` is false. */
export async function readResetToken(token: unknown, world: World) {
  const { resets, account } = (await read(String(token))) ?? {};
  const user = world.get('User', resets);
  return user && { user, isNew: account === accountOf(user) };
}

/** Whether a session is still valid. A new password ends every session of its user but the one that set it. */
export const isOpen = ({ jti, password }: Session, user: Entry): boolean =>
  !endedSessions(user).includes(jti) && (password === fingerprintOf(user) || jti === user.kept_session);

/** Signs out. The token's signature stays valid for a year, so the user's record lists the ended sessions. */
export function endSession({ jti }: Session, user: Entry, world: World): void {
  world.change('User', user.id, { ended_sessions: [...endedSessions(user), jti] });
}

const endedSessions = (user: Entry) => (user.ended_sessions ?? []) as readonly string[];

const fingerprint = (text: string) => createHash('sha256').update(text).digest('base64url').slice(0, 16);

const fingerprintOf = (user: Entry) => fingerprint(String(user.password));

/** Changes with password and e-mail. A code or link holds it, and is no longer valid after either change. */
export const accountOf = (user: Entry | undefined): string => fingerprint(`${user?.password} ${user?.email}`);
