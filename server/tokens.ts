import { randomBytes } from 'node:crypto';
import { sign, verify } from 'hono/jwt';

/** Made anew at every start: tokens of an earlier run count as no token. */
const SECRET = randomBytes(32).toString('hex');
const LIFETIME = 365 * 24 * 60 * 60;

export function tokenFor(userId: string): Promise<string> {
  return sign({ user_id: userId, exp: Math.floor(Date.now() / 1000) + LIFETIME }, SECRET, 'HS256');
}

/** The id of the user to whom the request's token was given; undefined for visitors. */
export async function userIdOf(request: Request): Promise<string | undefined> {
  const [, token] = /^Bearer (.+)$/.exec(request.headers.get('Authorization') ?? '') ?? [];
  if (!token) return undefined;
  try {
    return String((await verify(token, SECRET, 'HS256'))['user_id']);
  } catch {
    return undefined;
  }
}
