import type { HttpBindings } from '@hono/node-server';
import { Tally } from './tally.ts';

/**
 * The rounds of the event loop before each turn. Node accepts one new connection in each, and learns in them who has hung
 * up. Without them, a sender who opens connections faster than their requests are answered would keep others from
 * connecting.
 */
const ROUNDS = 20;

/** The most answers on their way to one address. Each stays in memory until it is read, and further requests wait. */
const MOST_UNREAD = 100;

const PAUSE_MS = 10;

/** The number of answers on their way, by network address. */
const unread = new Tally();

/** The requests that wait, by network address. Each address has one answered before the next has its turn. */
const waiting = new Map<string, (() => void)[]>();

/** Resolves when a request from this address may be answered: however many one sends, the others hardly wait. */
export async function turnOf(sender: string, answer?: HttpBindings['outgoing']): Promise<void> {
  await new Promise<void>((start) => {
    if (!waiting.size) startAfter(ROUNDS);
    const starts = waiting.get(sender) ?? [];
    starts.push(start);
    waiting.set(sender, starts);
  });
  if (!answer || answer.destroyed) return;
  unread.add(sender, 1);
  // Emitted once the answer is sent, and also if its connection ends.
  answer.once('close', () => unread.add(sender, -1));
}

function startNext(): void {
  let isPaused = true;
  for (const [sender, starts] of waiting) {
    if (unread.of(sender) >= MOST_UNREAD) continue;
    isPaused = false;
    starts.shift()!();
    if (!starts.length) waiting.delete(sender);
  }
  if (!waiting.size) return;
  if (isPaused) setTimeout(startAfter, PAUSE_MS, ROUNDS);
  else startAfter(ROUNDS);
}

function startAfter(rounds: number): void {
  setImmediate(() => (rounds > 1 ? startAfter(rounds - 1) : startNext()));
}
