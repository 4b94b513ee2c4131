import type { Right, Group } from './rights-table.ts';
import type { Session } from './tokens.ts';
import type { TypeName } from './types/index.ts';
import type { Values } from './values.ts';
import type { Entry, World } from './world.ts';

/**
 * How the store gets rules of its own
 * ===================================
 *
 * Types stand in `server/types/`, the records with which every copy of the shop starts in
 * `server/seed/`, and every type is served without further code: list, read, save, delete. What a subject adds stands
 * in one file `server/actions/<subject>.ts`, which exports an `Extension` and is listed in
 * `server/actions/index.ts`:
 *
 *     export const RETURNS: Extension = {
 *       actions: {
 *         'POST store/order/:id/send_back': (call) => {
 *           const order = call.find('Order', call.params['id']); // throws unless the caller may read it
 *           if (order['status'] !== 'completed') throw invalid('Esse pedido ainda não chegou.');
 *           return call.one('Order', call.world.change('Order', order.id, { status: 'refunded' }));
 *         },
 *       },
 *       types: {
 *         OrderLine: {
 *           computed: { weight: (line) => Number(line['product_weight']) * Number(line['quantity']) },
 *         },
 *       },
 *     };
 *
 * - Paths stand below `/api/`, without the slash at the end. They win over plain records of the same path.
 * - To refuse, throw a `Refusal` (`refusal.ts`: `invalid`, `notFound`, `forbidden`, `signInFirst`).
 * - Records are read-only: write through `call.save` (rights and hooks) or `world.change` (neither).
 * - Who may do what with records, and who may call an action, stands in `rights-table.ts`. The action above needs
 *   an entry there: without it, `POST` asks for the right to create orders, which nobody has.
 * - Several extensions may have rules for one type. Their members are joined; of two computed attributes with the
 *   same name the later one counts, and two hooks of the same name are an error at start-up.
 */
export interface Extension {
  /** By method and path: `GET store/cart/:id/complete_order`. */
  actions?: Record<string, Action>;
  /** Rules by type. Several extensions may have rules for the same type. */
  types?: Partial<Record<TypeName, TypeRules>>;
}

export type Action = (call: Call) => Response | Promise<Response>;

export interface TypeRules {
  /** The order of lists and links where a request asks for none: `['position']`, or `['-created']` for the newest first. */
  order?: string[];
  /** Records that no list shows, though they can still be read: the copies of addresses that placed orders keep. */
  unlisted?: (row: Entry) => boolean;
  /** Attributes that are never sent and can't be filtered or sorted by: codes, passwords. */
  secret?: string[];
  /** Attributes that saves ignore: the server sets them, and the app sends them back with the record. */
  fixed?: string[];
  /** Values that are worked out when they are read; they can be filtered and sorted by. */
  computed?: Record<string, (row: Entry, call: Call) => unknown>;
  /** Filters that need code, by the name in `filter[name]`; `search` also serves the parameter `search`. */
  filters?: Record<string, (row: Entry, value: string, call: Call) => boolean>;
  /** Fields that the answer for a single record has even if `fields` leaves them out; links with their records. */
  always?: string[];
  /** Whether the server may delete this record when those of visitors and customers fill the memory. */
  isDisposable?: (row: Entry) => boolean;
  /** The bytes of a record's file. */
  fileSize?: (row: Entry) => number;
  /** Before a save: may add to `values`, change them or refuse. `before` is undefined for a new record. */
  saving?: (values: Values, before: Entry | undefined, call: Call) => void;
  /** After a save: `before` holds the earlier values, undefined for a new record. */
  saved?: (row: Entry, call: Call, before: Entry | undefined) => void;
  /** Before a record is deleted: may refuse. */
  removing?: (row: Entry, call: Call) => void;
  removed?: (row: Entry, call: Call) => void;
}

/** One request, as actions, hooks and computed attributes see it. */
export interface Call {
  readonly world: World;
  /** The payload of the signed-in user's token. */
  readonly session: Session | undefined;
  /** The signed-in user. Always set in actions that `rights-table.ts` closes to visitors. */
  readonly user: Entry | undefined;
  readonly groups: ReadonlySet<Group>;
  /** Superuser, or member of a staff group. */
  readonly staff: boolean;
  readonly superuser: boolean;
  /** The store that the customer chose, by `X-Warehouse`; undefined when it names none. */
  readonly warehouse: Entry | undefined;
  /** The named pieces of the path, decoded. */
  readonly params: Record<string, string>;
  readonly query: URLSearchParams;
  /** The JSON body as it came; undefined without one. */
  readonly body: unknown;
  /** The request itself, for headers and multipart forms. */
  readonly request: Request;
  /** The network address that the request came from. */
  readonly sender: string;

  /** A record for which the caller has this right, by default to read it; otherwise throws 401, 403 or 404. */
  find(type: TypeName, id: unknown, right?: Right): Entry;
  /** Attributes and links of the JSON:API document that was sent; links as ids. Checks only its structure. */
  sent(type: TypeName): Values;
  /** Creates a record, or changes the one with `id`, as a POST or PATCH of `values` would: rights, hooks and all. */
  save(type: TypeName, values: Values, id?: string): Entry;
  /** Adds a record without rights and hooks, as one that the caller has made. */
  add(type: TypeName, values: Values): Entry;
  /** Refuses callers whose network address fills the memory with records that have to stay. */
  needRoom(): void;
  /** Deletes a record as a DELETE request would: rights, hooks and all. */
  remove(type: TypeName, id: string): void;

  /** Answers one record, with the `include` and `fields` of the request. */
  one(type: TypeName, row: Entry, status?: number): Response;
  /** Answers a list, with filters, order, page, `include` and `fields` of the request. */
  list(type: TypeName, options?: ListOptions): Response;
  /** Answers plain JSON. */
  plain(value: unknown, status?: number): Response;
}

export interface ListOptions {
  /** The records to choose from, in this order, instead of the whole table. */
  rows?: Iterable<Entry>;
  /** In place of the request's filters, written the same way: `{ inventory__quantity__gt: '0' }`. */
  filter?: Record<string, string>;
}

export type { Entry, TypeName, Values, World };
