import type { Context } from 'hono';

const PIECE_SIZE = 64 * 1024;

/** Answers with a stored file, piece by piece: sent as a whole, it would be copied for each client, however slow. */
export function sendFile(c: Context, bytes: Uint8Array): Response {
  let start = 0;
  const body = new ReadableStream({
    pull: (pieces) => {
      if (start < bytes.length) pieces.enqueue(bytes.subarray(start, (start += PIECE_SIZE)));
      else pieces.close();
    },
  });
  c.header('Content-Length', String(bytes.length));
  return c.body(body);
}
