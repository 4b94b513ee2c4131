/*
 * Starts the shop's HTTP server and prints where to reach it and how to log in. Imports are
 * evaluated in order, so this one stays first to run before the app is loaded. Requests go from
 * Node's server through an adapter to the app's `fetch`.
 */
import './check-start.ts';
import { existsSync } from 'node:fs';
import { createServer } from 'node:http';
import { networkInterfaces } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { getRequestListener } from '@hono/node-server';
import { createApp } from './app.ts';
import { DEMO_PASSWORD, PEOPLE } from './seed/core.ts';
import { limitConnections } from './request-limits.ts';
import { PORT, shopAddress } from './shop-address.ts';

const test = process.argv.includes('--test');
/** `APP_DIST` names the folder of another build, such as the one for browser tests. */
const appFolder = process.env.APP_DIST ?? fileURLToPath(new URL('../dist/app', import.meta.url));

const answer = getRequestListener(createApp({ test, appFolder }).fetch);
/**
 * A response has no socket while an earlier one on the same connection is unfinished. A second
 * request sent before the first is answered therefore closes the whole connection.
 */
const server = createServer((incoming, outgoing) => {
  // Browsers wait for each answer. Behind an unread one, all further ones on a connection would stay in memory.
  if (outgoing.socket) void answer(incoming, outgoing);
  else incoming.socket.destroy();
});
server.on('connection', limitConnections);
server.listen(PORT, () => {
  console.info(`A loja está aberta em ${shopAddress()}`);
  // A missing build only causes a warning, and the server keeps running.
  if (appFolder && !existsSync(join(appFolder, 'index.html')))
    console.warn('Falta o aplicativo, e só a API responde. Para construí-lo: npm run build');
  if (test) return;
  // With `PUBLIC_URL` set, no local network addresses are listed.
  for (const { address, family, internal } of Object.values(networkInterfaces()).flatMap((all) => all ?? []))
    if (family === 'IPv4' && !internal && !process.env.PUBLIC_URL)
      console.info(`Para celulares na mesma rede: http://${address}:${PORT}`);
  console.info('Qualquer pessoa na mesma rede pode entrar com os nomes e a senha abaixo.');
  console.info(`\nPara entrar, senha "${DEMO_PASSWORD}" e um destes:`);
  for (const { name, username, email, role } of PEOPLE)
    if (role) console.info(`  ${username.padEnd(15)}${email.padEnd(21)}${name} (${role})`);
});
