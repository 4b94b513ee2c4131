/**
 * The rounds of the event loop before each turn. Node accepts one new connection in each, and learns in them who has hung
 * up. Without them, a sender who opens connections faster than their requests are answered would keep others from
 * connecting.
 */
const ROUNDS = 20;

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
