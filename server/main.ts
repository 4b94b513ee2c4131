import { fileURLToPath } from 'node:url';
import { serve } from '@hono/node-server';
import { createApp } from './app.ts';
import { DEMO_PASSWORD, PEOPLE } from './seed/core.ts';
import { PORT, shopAddress } from './shop-address.ts';

const test = process.argv.includes('--test');
/** `APP_DIST` names the folder of another build, such as the one for browser tests. */
const appFolder = process.env.APP_DIST ?? fileURLToPath(new URL('../dist/app', import.meta.url));

serve({ fetch: createApp({ test, appFolder }).fetch, port: PORT }, () => {
  console.info(`A loja está aberta em ${shopAddress()}`);
  if (test) return;
  console.info(`\nPara entrar, senha "${DEMO_PASSWORD}" e um destes:`);
  for (const { name, username, email, role } of PEOPLE)
    if (role) console.info(`  ${username.padEnd(15)}${email.padEnd(21)}${name} (${role})`);
});
