/*
 * Checks that `formIn` gives undefined for forms with too many parts or too long a head.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { formIn } from './multipart.ts';

const NAME = 'Content-Disposition: form-data; name="a"';

// A thousand headers of five bytes exceed the 2000 allowed. Without an empty line, the head
// reaches to the body's end.
for (const [what, body] of [
  ['parts', `--x\r\n${NAME}\r\n\r\n\r\n`.repeat(1000) + '--x--\r\n'],
  ['headers', `--x\r\n${'a:b\r\n'.repeat(1000)}${NAME}\r\n\r\n\r\n--x--\r\n`],
  ['headers without an end', `--x\r\n${'a:b\r\n'.repeat(1000)}`],
] as const) {
  test(`a form of a thousand ${what} is refused unread`, async () => {
    const headers = { 'Content-Type': 'multipart/form-data; boundary=x' };
    assert.equal(await formIn(new Request('http://localhost', { method: 'POST', headers, body })), undefined);
  });
}
