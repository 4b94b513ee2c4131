import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto';
import { promisify } from 'node:util';
import type { Call, Entry } from './extension.ts';
import { Refusal } from './refusal.ts';

export const SHORTEST_PASSWORD = 6;

/** `scrypt` and the compression of answers share Node's four threads: more hashes at once would delay all answers. */
const HASHES_AT_ONCE = 2;
const queues: Promise<unknown>[] = Array(HASHES_AT_ONCE).fill(Promise.resolve());
let queued = 0;

function derive(password: string, salt: Buffer): Promise<Buffer> {
  const queue = queued++ % HASHES_AT_ONCE;
  const hash = queues[queue]!.then(() =>
    promisify<string, Buffer, number, Buffer>(scrypt)(password, salt, 32),
  );
  queues[queue] = hash.catch(() => undefined);
  return hash;
}

/** The stored form of a password: a salt and its hash. */
export async function hashPassword(password: string): Promise<string> {
  const salt = randomBytes(16);
  return `${salt.toString('hex')}.${(await derive(password, salt)).toString('hex')}`;
}

async function matches(password: unknown, stored: unknown): Promise<boolean> {
  const [salt, hash] = String(stored ?? '').split('.');
  if (typeof password !== 'string' || !salt || !hash) return false;
  return timingSafeEqual(await derive(password, Buffer.from(salt, 'hex')), Buffer.from(hash, 'hex'));
}

const NO_ACCOUNT = await hashPassword('');
const MOST_FAILURES = 10;
const BREAK_MS = 60_000;
const LONGEST_NAME = 254;

/**
 * The key under which failed attempts are counted. Names without an account are counted too, or the answers would
 * reveal which names have one.
 */
export const attemptKey = (user: Entry | undefined, name: unknown): Entry | string =>
  user ?? String(name).trim().toLowerCase().slice(0, LONGEST_NAME);

/**
 * Whether the password is the user's. After ten wrong ones for an account from one network address, it refuses all
 * further attempts for this account from there for a minute.
 */
export async function isPasswordOf(
  user: Entry | undefined,
  password: unknown,
  call: Call,
  name?: unknown,
): Promise<boolean> {
  const tried = attemptKey(user, name);
  const failures = call.world.state(
    `wrong passwords from ${call.sender}`,
    () => new Map<Entry | string, { count: number; last: number }>(),
  );
  const refuseMore = () => {
    const { count, last } = failures.get(tried) ?? { count: 0, last: 0 };
    if (Date.now() - last > BREAK_MS) failures.delete(tried);
    else if (count >= MOST_FAILURES)
      throw new Refusal(429, 'Muitas tentativas. Aguarde um minuto e tente de novo.', { code: 'throttled' });
  };

  refuseMore();
  // Names without an account cost a hash too: a faster answer would reveal them.
  const stored = user?.password ?? NO_ACCOUNT;
  const fits = await matches(password, stored);
  // During the hash, other attempts may have failed and the password may have changed.
  refuseMore();
  const isRight = fits && user?.password === stored;
  if (isRight) failures.delete(tried);
  else failures.set(tried, { count: (failures.get(tried)?.count ?? 0) + 1, last: Date.now() });
  return isRight;
}
