import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto';
import { promisify } from 'node:util';
import type { Call, Entry } from './extension.ts';
import { throttled } from './refusal.ts';

export const SHORTEST_PASSWORD = 6;

/** `scrypt` and the compression of answers share Node's four threads: more hashes at once would delay all answers. */
const HASHES_AT_ONCE = 2;
let running = 0;

/** The requests from one network address that wait for a hash. */
type Queue = (() => void)[];
const MOST_WAITING = 10;
const queues = new Set<Queue>();

async function derive(password: string, salt: Buffer, queue: Queue = []): Promise<Buffer> {
  if (queue.length >= MOST_WAITING) throw throttled('Muitos pedidos de uma vez. Tente de novo em instantes.');
  if (running < HASHES_AT_ONCE) running++;
  else
    await new Promise<void>((start) => {
      queue.push(start);
      queues.add(queue);
    });
  try {
    return await promisify<string, Buffer, number, Buffer>(scrypt)(password, salt, 32);
  } finally {
    startNext();
  }
}

/** Each address has its turn, so that nobody waits behind all requests of another. */
function startNext(): void {
  const [queue] = queues;
  if (!queue) {
    running--;
    return;
  }
  queues.delete(queue);
  queue.shift()!();
  if (queue.length) queues.add(queue);
}

const queueOf = ({ sender, world }: Call) => world.state<Queue>(`hashes for ${sender}`, () => []);

/** The stored form of a password: a salt and its hash. The demo's own passwords come without a request. */
export async function hashPassword(password: string, call?: Call): Promise<string> {
  const salt = randomBytes(16);
  const hash = await derive(password, salt, call && queueOf(call));
  return `${salt.toString('hex')}.${hash.toString('hex')}`;
}

async function matches(password: unknown, stored: unknown, call: Call): Promise<boolean> {
  const [salt, hash] = String(stored ?? '').split('.');
  if (typeof password !== 'string' || !salt || !hash) return false;
  const given = await derive(password, Buffer.from(salt, 'hex'), queueOf(call));
  return timingSafeEqual(given, Buffer.from(hash, 'hex'));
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
    else if (count >= MOST_FAILURES) throw throttled('Muitas tentativas. Aguarde um minuto e tente de novo.');
  };

  refuseMore();
  // Names without an account cost a hash too: a faster answer would reveal them.
  const stored = user?.password ?? NO_ACCOUNT;
  const fits = await matches(password, stored, call);
  // During the hash, other attempts may have failed and the password may have changed.
  refuseMore();
  const isRight = fits && user?.password === stored;
  if (isRight) failures.delete(tried);
  else {
    const count = (failures.get(tried)?.count ?? 0) + 1;
    failures.delete(tried);
    failures.set(tried, { count, last: Date.now() });
    // The oldest come first: anyone can try names without end.
    for (const [name, { last }] of failures) {
      if (Date.now() - last <= BREAK_MS) break;
      failures.delete(name);
    }
  }
  return isRight;
}
