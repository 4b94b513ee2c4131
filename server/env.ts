import type { HttpBindings } from '@hono/node-server';

/** What a request brings along beside itself: its connection, where there is one. */
export interface Env {
  Bindings: Partial<HttpBindings>;
}
