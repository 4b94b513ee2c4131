import type { Context, Hono, MiddlewareHandler } from 'hono';
import { bodyLimit } from 'hono/body-limit';
import { except } from 'hono/combine';
import type { Env } from './env.ts';
import { isMultipart } from './multipart.ts';
import { throttled, tooLarge } from './refusal.ts';
import { Tally } from './tally.ts';

/** Also for all bodies that one network address sends at a time: each stays in memory until it is whole. */
const LARGEST_BODY = 30 * 1024 * 1024;
const LARGEST_JSON = 1024 * 1024;
/** Far more than a visitor's or customer's record may hold. Parsing a megabyte would keep everybody waiting. */
export const LARGEST_CUSTOMER_JSON = 100_000;

/** Files, and drivers' photos: these come as base64 in JSON. */
const mayBeLarge = ({ req }: Context) =>
  isMultipart(req.raw) ||
  (req.method === 'PATCH' && /^\/api\/store\/delivery-line\/[^/]+\/(complete|problem)$/.test(req.path));

const limitTo = (maxSize: number) =>
  bodyLimit({
    maxSize,
    onError: () => {
      throw tooLarge();
    },
  });

export function limitBodies(app: Hono<Env>): void {
  app.use(limitSender(), except(mayBeLarge, limitTo(LARGEST_JSON)), limitTo(LARGEST_BODY));
}

function limitSender(): MiddlewareHandler<Env> {
  const underway = new Tally();
  return async (c, next) => {
    const { headers } = c.req.raw;
    const isUnknown = headers.has('Transfer-Encoding');
    const most = mayBeLarge(c) ? LARGEST_BODY : LARGEST_JSON;
    const size = isUnknown ? most : Number(headers.get('Content-Length'));
    if (!size) return next();

    const sender = c.env.incoming?.socket.remoteAddress ?? '';
    try {
      if (underway.add(sender, size) > LARGEST_BODY)
        throw throttled('Muitos envios de uma vez. Tente de novo em instantes.');
      await next();
    } finally {
      underway.add(sender, -size);
    }
  };
}
