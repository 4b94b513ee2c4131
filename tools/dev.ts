/** The proxy settings of Angular's dev server, which runs the store server beside it. */
import { spawn } from 'node:child_process';
import { PORT, shopAddress } from '../server/shop-address.ts';

const port = String(PORT + 1);
const server = spawn(process.execPath, ['--watch', 'server/main.ts'], {
  stdio: 'inherit',
  // Without a built app, only the API answers there. The shop opens at the dev server's address.
  env: { ...process.env, PORT: port, PUBLIC_URL: shopAddress(), APP_DIST: '' },
});
process.on('exit', () => server.kill());

const target = `http://localhost:${port}`;
export default Object.fromEntries(
  ['/api', '/media', '/logout', '/refresh-token'].map((path) => [path, { target }]),
);
