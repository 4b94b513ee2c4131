/*
 * Runs the start check as a child process, since it ends its own process, and reads the exit code
 * and error output for one bad setting at a time.
 */
import assert from 'node:assert/strict';
import { spawnSync } from 'node:child_process';
import { once } from 'node:events';
import { createServer, type AddressInfo } from 'node:net';
import { test } from 'node:test';

test('a start that has to fail ends with one line that says what to do', async () => {
  // Without a port given, the system picks a free one, which stays taken until `close`.
  const taken = createServer().listen();
  await once(taken, 'listening');
  const { port } = taken.address() as AddressInfo;
  for (const [settings, reason] of [
    [{ PORT: String(port) }, /já está em uso.*escolha outra porta/],
    [{ PORT: 'abc' }, /PORT="abc"/],
    [{ PUBLIC_URL: 'loja.example:443' }, /PUBLIC_URL="loja.example:443".*https:/],
  ] as const) {
    const env = { ...process.env, ...settings };
    const { status, stderr } = spawnSync(process.execPath, ['server/check-start.ts'], {
      env,
      encoding: 'utf8',
    });
    assert.equal(status, 1);
    assert.match(stderr, reason);
    // An uncaught error would print a stack trace of several lines.
    assert.equal(stderr.trim().split('\n').length, 1);
  }
  taken.close();
});
