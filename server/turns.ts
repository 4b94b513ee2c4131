/** How many requests from one network address are answered before the others have their turn. */
const MOST_IN_A_ROW = 10;

const waiting = new Map<string, (() => void)[]>();

/** Resolves when a request from this address may be answered: however many one sends, the others hardly wait. */
export function turnOf(sender: string): Promise<void> {
  return new Promise((start) => {
    if (!waiting.size) setImmediate(startNext);
    const starts = waiting.get(sender) ?? [];
    starts.push(start);
    waiting.set(sender, starts);
  });
}

function startNext(): void {
  for (const [sender, starts] of waiting) {
    for (const start of starts.splice(0, MOST_IN_A_ROW)) start();
    if (!starts.length) waiting.delete(sender);
  }
  if (waiting.size) setImmediate(startNext);
}
