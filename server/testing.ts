import { setTimeout as wait } from 'node:timers/promises';
import type { Context, Hono } from 'hono';
import type { Env } from './env.ts';
import { fillCategory } from './many-products.ts';
import { invalid, notFound } from './refusal.ts';
import { isTypeName, type TypeName } from './types/index.ts';
import { isObject } from './values.ts';
import { World, type Tables } from './world.ts';

/*
 * What only a server started with `--test` can do
 * ===============================================
 *
 * The header `x-world: <any text>` gives a request its own copy of the shop, made from the seed when it
 * is first named. Everything below works on the copy that the header names.
 *
 * POST /test/faults      delays the next requests that match, or makes them fail; answers 204
 *   { "method": "GET",            any method when absent
 *     "path": "store/cart/*",     below /api/, without the slash at the end; * stands for any text
 *     "times": 1,                 how many requests; 1 when absent
 *     "delay": 2000,              milliseconds to wait first
 *     "isHeld": true,             wait first until DELETE /test/held
 *     "status": 500,              answer this instead, with "body" or an error document
 *     "body": { … },
 *     "drop": "before" }          cut the connection: "before" the request has an effect, or "after" it
 * DELETE /test/held      lets the held requests go on, and holds no more
 * DELETE /test/faults    ends all of them
 * GET /test/requests     what came to /api/: [{ method, path, query, headers, body, status }], oldest first
 * GET /test/codes        password codes that were "sent", latest last: [{ email, code, link }]
 * PATCH /test/settings/store_manager_config    { "min_price_value": 0 } changes single keys of core_init
 *                        "booking_minutes" there is how long a cart keeps its slot; 10 when absent
 * POST /test/categories/1 { "products": 500 }    fills a category up to that many, in stock in every store
 * GET /test/records/Cart?user=5, GET /test/records/Cart/7      records as they are stored, links as ids
 * POST /test/records/Order { "user": "5", … }, PATCH …/Order/7 { "status": "shipped" }, DELETE …/Order/7
 *                        write without rights and rules
 */

interface Fault {
  method?: string;
  path: string;
  times?: number;
  delay?: number;
  isHeld?: boolean;
  status?: number;
  body?: unknown;
  drop?: 'before' | 'after';
}

interface Logged {
  method: string;
  path: string;
  query: Record<string, string | undefined>;
  headers: Record<string, string | undefined>;
  body: unknown;
  status?: number;
}

/** Beyond this number, the least recently used copy is dropped: a long test run would fill the memory. */
const MOST_WORLDS = 100;

const MOST_LOGGED = 2000;

/** Adds the routes under `/test/`. Returns the function that finds a request's copy of the data. */
export function addTestSwitches(app: Hono<Env>, seed: Tables): (request: Request) => World {
  const worlds = new Map<string, World>();
  const worldOf = (request: Request): World => {
    const name = request.headers.get('x-world') ?? '';
    const world = worlds.get(name) ?? new World(seed);
    worlds.delete(name);
    worlds.set(name, world);
    if (worlds.size > MOST_WORLDS) worlds.delete(worlds.keys().next().value!);
    return world;
  };

  app.use('/api/*', async (c, next) => {
    const world = worldOf(c.req.raw);
    const logged = await log(world, c);
    const fault = takeFault(world, logged);
    if (fault?.delay) await wait(fault.delay);
    if (fault?.isHeld) await new Promise<void>((goOn) => heldIn(world).push(goOn));
    if (fault?.drop === 'before') return cut(c);
    if (fault?.status) c.res = faulty(fault);
    else await next();
    logged.status = c.res.status;
    return fault?.drop === 'after' ? cut(c) : undefined;
  });

  app.post('/test/faults', async (c) => {
    const fault = await objectOf(c);
    if (typeof fault.path !== 'string') throw invalid('"path" is missing.');
    faultsOf(worldOf(c.req.raw)).push({ times: 1, path: fault.path, ...fault });
    return c.body(null, 204);
  });
  app.delete('/test/faults', (c) => {
    faultsOf(worldOf(c.req.raw)).length = 0;
    return c.body(null, 204);
  });
  app.delete('/test/held', (c) => {
    const world = worldOf(c.req.raw);
    for (const fault of faultsOf(world)) fault.isHeld = false;
    for (const goOn of heldIn(world).splice(0)) goOn();
    return c.body(null, 204);
  });
  app.get('/test/requests', (c) => c.json(listIn(worldOf(c.req.raw), 'requests')));
  app.get('/test/codes', (c) => c.json(listIn(worldOf(c.req.raw), 'sent codes')));
  app.patch('/test/settings/:group', async (c) => {
    const world = worldOf(c.req.raw);
    const group = stored(world, 'CoreConfig', c.req.param('group'));
    const value = { ...(group.value as object), ...(await objectOf(c)) };
    return c.json(world.change('CoreConfig', group.id, { value }));
  });

  app.post('/test/categories/:id', async (c) => {
    const world = worldOf(c.req.raw);
    const { id } = stored(world, 'ProductCategory', c.req.param('id'));
    fillCategory(world, id, Number((await objectOf(c)).products));
    return c.body(null, 204);
  });

  app.get('/test/records/:type', (c, next) => {
    if (opensPage(c)) return next();
    const asked = Object.entries(c.req.query());
    const rows = worldOf(c.req.raw).all(typeIn(c));
    return c.json(rows.filter((row) => asked.every(([field, value]) => String(row[field]) === value)));
  });
  app.post('/test/records/:type', async (c) =>
    c.json(worldOf(c.req.raw).add(typeIn(c), await objectOf(c)), 201),
  );
  app.get('/test/records/:type/:id', (c, next) =>
    opensPage(c) ? next() : c.json(stored(worldOf(c.req.raw), typeIn(c), c.req.param('id'))),
  );
  app.patch('/test/records/:type/:id', async (c) => {
    const world = worldOf(c.req.raw);
    const { id } = stored(world, typeIn(c), c.req.param('id'));
    return c.json(world.change(typeIn(c), id, await objectOf(c)));
  });
  app.delete('/test/records/:type/:id', (c) => {
    worldOf(c.req.raw).remove(typeIn(c), c.req.param('id'));
    return c.body(null, 204);
  });
  return worldOf;
}

/** The app's build for tests has pages at some of these URLs; only a browser that opens one asks for HTML. */
const opensPage = (c: Context<Env>) => c.req.header('Accept')?.includes('text/html') === true;

const listIn = <T>(world: World, name: string) => world.state<T[]>(name, () => []);

const faultsOf = (world: World) => listIn<Fault>(world, 'faults');

const heldIn = (world: World) => listIn<() => void>(world, 'held requests');

async function log(world: World, c: Context<Env>): Promise<Logged> {
  const isJson = c.req.header('Content-Type')?.includes('json');
  const text = isJson ? await c.req.raw.clone().text() : '';
  const logged: Logged = {
    method: c.req.method,
    path: c.req.path.replace(/^\/api\/|\/$/g, ''),
    query: c.req.query(),
    headers: c.req.header(),
    body: parsed(text),
  };
  const requests = listIn<Logged>(world, 'requests');
  if (requests.push(logged) > MOST_LOGGED) requests.shift();
  return logged;
}

function parsed(text: string): unknown {
  try {
    return text && JSON.parse(text);
  } catch {
    return text;
  }
}

function takeFault(world: World, { method, path }: Logged): Fault | undefined {
  const faults = faultsOf(world);
  const fault = faults.find((one) => (one.method ?? method) === method && patternOf(one.path).test(path));
  if (fault && --fault.times! <= 0) faults.splice(faults.indexOf(fault), 1);
  return fault;
}

const patternOf = (path: string) =>
  new RegExp(`^${path.replace(/[.+?^${}()|[\]\\]/g, '\\$&').replaceAll('*', '.*')}$`);

function faulty({ status, body }: Fault): Response {
  const errors = [{ detail: 'Falha pedida por um teste.', status: String(status), code: 'error' }];
  return Response.json(body ?? { errors }, { status });
}

/** Ends the connection without an answer, as a phone sees it that loses its network. */
function cut(c: Context<Env>): Response {
  c.env.incoming?.socket.destroy();
  return new Response(null, { status: 502 });
}

async function objectOf(c: Context<Env>): Promise<Record<string, unknown>> {
  const value = await c.req.json().catch(() => undefined);
  if (!isObject(value)) throw invalid('The body must be a JSON object.');
  return value;
}

function typeIn(c: Context<Env>): TypeName {
  const type = c.req.param('type') ?? '';
  if (!isTypeName(type)) throw notFound(`There is no type "${type}".`);
  return type;
}

function stored(world: World, type: TypeName, id: string) {
  const row = world.get(type, id);
  if (!row) throw notFound(`There is no ${type} ${id}.`);
  return row;
}
