import { randomBytes } from 'node:crypto';
import type { Extension } from '../extension.ts';

/** Random bytes: a file that can be compressed would make the connection look faster than it is. */
const FILE = randomBytes(256 * 1024);

/** The file that staff phones load to measure their connection. */
export const SPEED_TEST: Extension = {
  actions: {
    'GET speed-test': () =>
      new Response(FILE, {
        headers: { 'Content-Type': 'application/octet-stream', 'Cache-Control': 'no-store' },
      }),
  },
};
