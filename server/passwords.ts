import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto';

export const SHORTEST_PASSWORD = 6;

/** What is stored of a password: a salt and its hash. */
export function hashPassword(password: string): string {
  const salt = randomBytes(16);
  return `${salt.toString('hex')}.${scryptSync(password, salt, 32).toString('hex')}`;
}

export function isPassword(password: unknown, stored: unknown): boolean {
  const [salt, hash] = String(stored ?? '').split('.');
  if (typeof password !== 'string' || !salt || !hash) return false;
  return timingSafeEqual(scryptSync(password, Buffer.from(salt, 'hex'), 32), Buffer.from(hash, 'hex'));
}
