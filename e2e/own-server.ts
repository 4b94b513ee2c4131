import { serve } from '@hono/node-server';
import { createApp } from '../server/app.ts';
import { test as base } from './fixture.ts';

/**
 * Gives each test a server of its own. Browsers leave the header `x-world` off the requests that outlive their page:
 * the common server would take these for another shop's.
 */
export const test = base.extend({
  extraHTTPHeaders: {},
  baseURL: async ({}, use) => {
    const { fetch } = createApp({ test: true, appFolder: 'dist/test-app' });
    const started = Promise.withResolvers<number>();
    const server = serve({ fetch, port: 0 }, ({ port }) => started.resolve(port));
    await use(`http://localhost:${await started.promise}`);
    server.close();
  },
});
