import type { Socket } from 'node:net';
import type { MiddlewareHandler } from 'hono';
import type { Env } from './env.ts';
import { throttled } from './refusal.ts';
import { Tally } from './tally.ts';

/** The most connections of one network address, and its most requests. Thirty phones have at most 180 at a time. */
const MOST_OPEN = 1000;

const connections = new Tally();
const requests = new Tally();

/** Ends a new connection if its sender has too many: the operating system limits those of all senders together. */
export function limitConnections(socket: Socket): void {
  const sender = socket.remoteAddress ?? '';
  if (connections.add(sender, 1) > MOST_OPEN) socket.destroy();
  socket.once('close', () => connections.add(sender, -1));
}

/**
 * Refuses a request if its sender has too many in memory. Each stays there until it is answered, even if the sender has
 * hung up, and until the answer is read.
 */
export const limitRequests: MiddlewareHandler<Env> = async ({ env: { incoming, outgoing } }, next) => {
  const sender = incoming?.socket.remoteAddress ?? '';
  const isRead = outgoing && new Promise((resolve) => outgoing.once('close', resolve));
  try {
    if (requests.add(sender, 1) > MOST_OPEN)
      throw throttled('Muitos pedidos de uma vez. Tente de novo em instantes.');
    await next();
  } finally {
    void Promise.resolve(isRead).then(() => requests.add(sender, -1));
  }
};
