import type { Call, Entry, Extension, TypeName } from '../extension.ts';
import { inventoryIn, storeOf } from '../prices.ts';
import { Refusal, signInFirst } from '../refusal.ts';
import { holds, ProductSearch } from '../search.ts';
import { idsIn } from '../values.ts';

const MOST_BEST_SELLERS = 48;
const MOST_SIMILAR = 12;

/** Lists of products: search, similar ones, best sellers, already bought, favorites. */
export const PRODUCT_LISTS: Extension = {
  actions: {
    'GET store/product': (call) => call.list('Product', { rows: shownIn('catalog', call) }),

    'GET store/product/search': (call) => {
      const text = call.query.get('text')?.trim() ?? '';
      const filter = searchFilter(call);
      const shown = shownIn('search', call);
      if (!text || text === '*') return call.list('Product', { rows: shown, filter });
      const search = searchAmong(shown, call);
      const rows = search.find(text);
      const suggestion = rows.length ? undefined : search.correct(text);
      if (suggestion) throw new Refusal(404, 'Nenhum produto encontrado.', { code: 'not_found', suggestion });
      return call.list('Product', { rows, filter });
    },

    'GET store/product/autocomplete': (call) => {
      const text = call.query.get('q') ?? '';
      const search = searchAmong(shownIn('search', call), call);
      const found = search.find(text);
      const near = found.length ? found : search.find(search.correct(text) ?? '');
      const texts = new Map(near.map((product) => [shortName(product), product]));
      const rows = [...texts].map(([autocomplete, { id, name }]) => ({ id, name, autocomplete }));
      // Brands and tags find products too, but names that begin with the typed words come first.
      rows.sort(
        (one, other) => Number(holds(other.autocomplete, text)) - Number(holds(one.autocomplete, text)),
      );
      return call.list('ProductAutocompleteSearchViewSet', { rows });
    },

    'GET store/product/mlt/:id': (call) => {
      const rows = similarTo(call.find('Product', call.params.id), call, storeOf(call));
      return call.list('Product', { rows });
    },

    'GET store/product/bestsellers': (call) => {
      const sold = soldIn(call, filterOf(call, 'best_sellers_products__warehouse') ?? storeOf(call));
      const amount = ({ id }: Entry) => sold.get(id) ?? 0;
      const rows = call.world.all('Product').sort((one, other) => amount(other) - amount(one));
      return call.list('Product', { rows: rows.slice(0, MOST_BEST_SELLERS) });
    },

    'GET store/product/user_bought': (call) => {
      if (!call.user) return refuseVisitor(call);
      const store = filterOf(call, 'bought_products__warehouse');
      const orders = call.world
        .with('Order', 'user', call.user.id)
        .filter(({ status, warehouse }) => status !== 'cancelled' && (!store || warehouse === store));
      const lines = orders.toReversed().flatMap((order) => call.world.with('OrderLine', 'order', order.id));
      return call.list('Product', { rows: products(call, lines) });
    },

    'GET store/product/favorites': (call) => {
      if (!call.user) return refuseVisitor(call);
      const favorites = call.world.with('ProductFavorite', 'user', call.user.id);
      return call.list('Product', { rows: products(call, favorites) });
    },

    'GET store/product/:id/addons': (call) => {
      const { addons } = call.find('Product', call.params.id);
      return call.list('Product', { rows: records(call, 'Product', addons) });
    },

    'GET store/product/:id/options': (call) => {
      const { options } = call.find('Product', call.params.id);
      return call.list('ProductOptions', { rows: records(call, 'ProductOptions', options) });
    },

    'GET store/product/:code/get_by_barcode': (call) =>
      call.list('Product', { rows: call.world.with('Product', 'sku', skuOf(call.params.code!, call)) }),
  },

  types: {
    Product: {
      filters: {
        search: (product, text, call) => searchAmong([product], call).find(text).length > 0,
        // Always true: the actions `bestsellers` and `user_bought` apply these filters themselves.
        best_sellers_products__warehouse: () => true,
        bought_products__warehouse: () => true,
      },
    },
  },
};

/** Answers visitors as the real server does: 401 with a plain `detail` in place of an error document. */
const refuseVisitor = (call: Call) => call.plain({ detail: signInFirst().message }, 401);

/** Products for the lists or for the search, as their `visibility` wants it; staff sees all. */
const shownIn = (place: 'catalog' | 'search', { world, staff }: Call): Entry[] =>
  world.all('Product').filter(({ visibility }) => staff || visibility === 'all' || visibility === place);

const filterOf = ({ query }: Call, name: string) => query.get(`filter[${name}]`) || undefined;

/** The search page filters by `warehouse` and `quantity`, which are fields of the inventory. */
function searchFilter({ query }: Call): Record<string, string> {
  const filters = [...query].map(([key, value]) => [/^filter\[(.+)\]$/.exec(key)?.[1] ?? '', value] as const);
  return Object.fromEntries(
    filters
      .filter(([name]) => name)
      .map(([name, value]) => [/^(warehouse|quantity)/.test(name) ? `inventory__${name}` : name, value]),
  );
}

/** The records behind a list of ids, each once. */
const records = ({ world }: Call, type: TypeName, ids: unknown): Entry[] =>
  [...new Set(idsIn(ids))].flatMap((id) => world.get(type, id) ?? []);

const products = (call: Call, linked: readonly Entry[]) =>
  records(
    call,
    'Product',
    linked.map(({ product }) => product),
  );

const searchAmong = (rows: Entry[], call: Call) =>
  new ProductSearch(rows, ({ tags }) =>
    records(call, 'ProductTag', tags)
      .map(({ value }) => value)
      .join(' '),
  );

/** The text that people search for: the name without brand and size. */
function shortName({ name, brand }: Entry): string {
  const [short] = String(name).split(` ${brand}`);
  return short!.replace(/ \d.*/, '').toLowerCase();
}

/** Products that share two categories, or one category and the first word of the name; the most alike first. */
function similarTo(product: Entry, { world }: Call, store: string | undefined): Entry[] {
  const categories = new Set(idsIn(product.categories));
  const kind = String(product.name).split(' ')[0]!;
  const likeness = (other: Entry) =>
    idsIn(other.categories).filter((id) => categories.has(id)).length +
    (String(other.name).startsWith(kind) ? 1 : 0);
  return world
    .all('Product')
    .filter((other) => other.id !== product.id && other.is_active && likeness(other) > 1)
    .filter((other) => !store || Number(inventoryIn(world, other, store)?.quantity) > 0)
    .sort((one, other) => likeness(other) - likeness(one))
    .slice(0, MOST_SIMILAR);
}

/** Units sold by product, in the stores and through the app. */
function soldIn({ world }: Call, store: string | undefined): Map<unknown, number> {
  const sold = new Map<unknown, number>();
  const add = (product: unknown, quantity: unknown) =>
    sold.set(product, (sold.get(product) ?? 0) + (Number(quantity) || 0));
  for (const { warehouse, product, sold: pieces } of world.all('Inventory'))
    if (!store || warehouse === store) add(product, pieces);
  for (const { order, product, quantity } of world.all('OrderLine'))
    if (!store || world.get('Order', order)?.warehouse === store) add(product, quantity);
  return sold;
}

/**
 * The `sku` for a scanned barcode. The label of weighed goods has a short code between a "2" and the weight or
 * price; stored codes are filled up with zeros to 13 characters.
 */
function skuOf(code: string, { world }: Call): string {
  if (!/^2\d{12}$/.test(code)) return code.padStart(13, '0');
  const unread = Number(world.settings().variable_tag_spacer) || 0;
  return code.slice(1, 7 - unread).padStart(13, '0');
}
