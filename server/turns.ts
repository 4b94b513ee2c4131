import type { HttpBindings } from '@hono/node-server';

/**
 * The rounds of the event loop before each turn. Node accepts one new connection in each, and learns in them who has hung
 * up. Without them, a sender who opens connections faster than their requests are answered would keep others from
 * connecting.
 */
const ROUNDS = 20;

/** The most answers on their way to one address. Each stays in memory until it is read. */
const MOST_UNREAD = 100;

/** The number of answers on their way, by network address. */
const unread = new Map<string, number>();

/** The requests that wait, by network address. Each address has one answered before the next has its turn. */
const waiting = new Map<string, (() => void)[]>();

/** Resolves when a request from this address may be answered: however many one sends, the others hardly wait. */
export function turnOf(sender: string): Promise<void> {
  return new Promise((start) => {
    if (!waiting.size) startAfter(ROUNDS);
    const starts = waiting.get(sender) ?? [];
    starts.push(start);
    waiting.set(sender, starts);
  });
}

/** Counts an answer until it is read or its connection ends. Returns false if the address leaves too many unread. */
export function maySend(answer: HttpBindings['outgoing'], sender: string): boolean {
  const before = unread.get(sender) ?? 0;
  if (before >= MOST_UNREAD) return false;
  if (answer.destroyed) return true;
  unread.set(sender, before + 1);
  answer.once('close', () => {
    const left = unread.get(sender)! - 1;
    if (left) unread.set(sender, left);
    else unread.delete(sender);
  });
  return true;
}

function startNext(): void {
  for (const [sender, starts] of waiting) {
    starts.shift()!();
    if (!starts.length) waiting.delete(sender);
  }
  if (waiting.size) startAfter(ROUNDS);
}

function startAfter(rounds: number): void {
  setImmediate(() => (rounds > 1 ? startAfter(rounds - 1) : startNext()));
}
