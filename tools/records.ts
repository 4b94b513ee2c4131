/** Starts the demo shop with the pages for editing its records. */
import { execFileSync } from 'node:child_process';

const node = (script: string, options: string[], env = process.env) =>
  execFileSync(process.execPath, [script, ...options], { stdio: 'inherit', env });

node('tools/build.ts', ['--configuration', 'production,testing']);
console.info('\nOs registros: /test/records. A retaguarda: /test/back-office.');
node('server/main.ts', [], { ...process.env, APP_DIST: 'dist/test-app' });
