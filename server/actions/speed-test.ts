import { randomBytes } from 'node:crypto';
import type { Extension } from '../extension.ts';

/** Noise, because a file that can be compressed tells nothing of the line. */
const FILE = randomBytes(256 * 1024);

/** What staff phones fetch to measure their connection. */
export const SPEED_TEST: Extension = {
  actions: {
    'GET speed-test': () =>
      new Response(FILE, {
        headers: { 'Content-Type': 'application/octet-stream', 'Cache-Control': 'no-store' },
      }),
  },
};
