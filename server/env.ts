import type { HttpBindings } from '@hono/node-server';

/** Hono's bindings: the connection of a request. Requests of the server's own tests have none. */
export interface Env {
  Bindings: Partial<HttpBindings>;
}
