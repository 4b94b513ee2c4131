import { Hono, type Context } from 'hono';
import { compress } from 'hono/compress';
import { cors } from 'hono/cors';
import { secureHeaders } from 'hono/secure-headers';
import { EXTENSIONS } from './actions/index.ts';
import { uploadedFile } from './actions/uploads.ts';
import { LARGEST_CUSTOMER_JSON, limitBodies } from './body-limits.ts';
import { RequestCall } from './call.ts';
import type { Env } from './env.ts';
import { isMultipart } from './multipart.ts';
import { pictureFile } from './pictures/route.ts';
import { invalid, notFound, Refusal, tooLarge } from './refusal.ts';
import { limitRequests } from './request-limits.ts';
import { sendFile } from './send-file.ts';
import { shopAddress } from './shop-address.ts';
import { SCHEMA, SEED } from './shop.ts';
import { serveBuiltApp } from './static.ts';
import { addTestSwitches } from './testing.ts';
import { endSession, sessionOf, tokenFor } from './tokens.ts';
import { turnOf } from './turns.ts';
import { refuseHarmful } from './values.ts';
import { World } from './world.ts';

/** The origins of the app on Android and on iOS. */
const PHONE_ORIGINS = ['https://localhost', 'capacitor://localhost'];

const ALLOWED_HEADERS = [
  'Accept',
  'Accept-Language',
  'Authorization',
  'Cache-Control',
  'Content-Type',
  'Expires',
  'Pragma',
  'X-Warehouse',
];

/** The reason in answers that nobody reads. */
const GONE = 'O envio foi interrompido.';

/** A HEAD costs as much as the GET whose headers it asks for. */
const isRead = (method: string) => method === 'GET' || method === 'HEAD';

/** Requests that change records although their method is GET. */
const WRITING_GETS: readonly (string | undefined)[] = [
  'GET address/:id/geocode',
  'GET store/cart/:id/complete_order',
  'GET store/product/:id/create_update_inventory',
];

/** The store server. `test` adds the switches of `testing.ts`: own copies of the data, faults on demand. */
export function createApp({
  test = false,
  appFolder,
}: { test?: boolean; appFolder?: string } = {}): Hono<Env> {
  const app = new Hono<Env>({ strict: false });
  const shop = new World(SEED);
  let worldOf: (request: Request) => World = () => shop;

  app.use(
    limitRequests,
    // The app on phones has an origin of its own, and loads pictures from here.
    secureHeaders({
      crossOriginResourcePolicy: 'cross-origin',
      contentSecurityPolicy: { objectSrc: ["'none'"], baseUri: ["'self'"], frameAncestors: ["'self'"] },
      referrerPolicy: 'strict-origin-when-cross-origin',
      // Up to the proxy, which knows whether all of the domain has HTTPS.
      strictTransportSecurity: false,
    }),
    cors({
      // Uploads send cookies, and browsers refuse the origin "*" for requests with cookies.
      origin: [new URL(shopAddress()).origin, ...PHONE_ORIGINS],
      credentials: true,
      allowMethods: ['GET', 'POST', 'PATCH', 'DELETE'],
      allowHeaders: test ? [...ALLOWED_HEADERS, 'X-World'] : ALLOWED_HEADERS,
      maxAge: 600,
    }),
  );
  app.use('/api/*', compress(), async (c, next) => {
    await next();
    // On a shared phone, the next person must not find the last one's data in the browser's cache.
    if (!c.res.headers.has('Cache-Control')) c.header('Cache-Control', 'no-store');
  });
  app.use('/media/*', compress());
  limitBodies(app);
  if (test) worldOf = addTestSwitches(app, SEED);

  const callOf = async (c: Context<Env>, route?: string) => {
    // Read first: a connection that has ended has no address.
    const sender = c.env.incoming?.socket.remoteAddress ?? '';
    const text = isMultipart(c.req.raw) ? '' : await c.req.raw.text();
    await turnOf(sender, c.env.outgoing);
    // Changes are made all the same: a phone may end the app right after the tap.
    if (c.env.incoming?.socket.destroyed && isRead(c.req.method) && !WRITING_GETS.includes(route))
      throw invalid(GONE);
    const call = new RequestCall({
      schema: SCHEMA,
      world: worldOf(c.req.raw),
      request: c.req.raw,
      sender,
      params: c.req.param(),
      session: await sessionOf(c.req.raw),
    });
    if (route) call.needAction(route);
    // Parsed after the check of rights: parsing 30 MB blocks the server for seconds.
    if (!call.staff && text.length > LARGEST_CUSTOMER_JSON) throw tooLarge();
    call.body = bodyIn(text);
    return call;
  };

  for (const [route, action] of EXTENSIONS.flatMap((extension) => Object.entries(extension.actions ?? {}))) {
    const [method, path] = route.split(' ') as [string, string];
    app.on(method, `/api/${path}`, async (c) => action(await callOf(c, route)));
  }
  app.all('/api/*', async (c) => answerRecords(await callOf(c)));

  // The app's `LoginStrategy` calls these two routes without the prefix `/api`.
  app.delete('/logout', async (c) => {
    const { user, session, world } = await callOf(c);
    if (user) endSession(session!, user, world);
    return c.json({ data: {} });
  });
  app.post('/refresh-token', async (c) => {
    const user = (await callOf(c)).needUser();
    return c.json({ data: { token: await tokenFor(user) } });
  });

  app.get('/media/*', (c) => {
    const uploaded = uploadedFile(worldOf(c.req.raw), c.req.path);
    const picture = uploaded ?? pictureFile(c.req.path.slice('/media/'.length));
    if (!picture) return refuse(notFound());
    // A shared cache would keep a customer's document after its deletion.
    c.header('Cache-Control', `${uploaded?.isPrivate ? 'private' : 'public'}, max-age=3600`);
    c.header('Content-Type', picture.type);
    return uploaded ? sendFile(c, uploaded.body) : c.body(picture.body);
  });
  if (appFolder) serveBuiltApp(app, appFolder);

  app.notFound(() => refuse(notFound()));
  app.onError((error) => {
    if (error instanceof Refusal) return refuse(error);
    // The sender has gone in the middle of the request, so that nobody reads the answer.
    if ('code' in error && error.code === 'ECONNRESET') return refuse(invalid(GONE));
    console.error(error);
    return refuse(new Refusal(500, 'Erro interno do servidor.', { code: 'error' }));
  });
  return app;
}

/** List, read, create, change and delete for every plain type. */
function answerRecords(call: RequestCall): Response {
  const path = new URL(call.request.url).pathname.replace(/^\/api\/|\/$/g, '');
  const at = SCHEMA.at(path);
  if (!at) throw notFound(`Endereço desconhecido: "${path}".`);
  const { kind, id } = at;
  switch (`${call.request.method} ${id === undefined ? 'list' : 'record'}`) {
    case 'GET list':
      return call.list(kind.name);
    case 'GET record':
      return call.one(kind.name, call.find(kind.name, id));
    case 'POST list':
      return call.one(kind.name, call.save(kind.name, call.sent(kind.name)), 201);
    case 'PATCH record':
      return call.one(kind.name, call.save(kind.name, call.sent(kind.name), id));
    case 'DELETE record':
      call.remove(kind.name, id!);
      return new Response(null, { status: 204 });
    default:
      throw new Refusal(405, `Método "${call.request.method}" não é permitido.`, {
        code: 'method_not_allowed',
      });
  }
}

function bodyIn(text: string): unknown {
  if (!text) return undefined;
  let body: unknown;
  try {
    body = JSON.parse(text);
  } catch {
    throw invalid('O corpo não é um JSON válido.');
  }
  refuseHarmful(body);
  return body;
}

function refuse({ status, message, more }: Refusal): Response {
  const error = { detail: message, status: String(status), code: 'error', ...more };
  return Response.json(
    { errors: [error] },
    { status, headers: { 'Content-Type': 'application/vnd.api+json' } },
  );
}
