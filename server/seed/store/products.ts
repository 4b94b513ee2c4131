/*
 * Turns the short items on the shelves into the linked records of a shop: products, stock per
 * store, pictures, tags and add-on links. Everything is computed once as the module loads, and
 * most of it starts from `PLACED`, whose order gives a product its position, its sales figure and
 * the order in which tags are numbered. Shelved goods and add-ons share `productOf`, then each
 * kind adds its own class, position and categories. The lookups search the finished products, so
 * those must be built before a lookup is called.
 */
import type { Row, Seed } from '../../world.ts';
import { brandOf } from './brands.ts';
import { choiceId } from './choices.ts';
import type { Item } from './shelf.ts';
import { EXTRAS } from './shelves/extras.ts';
import { SHELVES } from './shelves/index.ts';
import { STORES } from './stores.ts';

/**
 * One fixed moment for every record, so that seeding again gives the same data.
 */
const CREATED = '2025-01-06T08:00:00-03:00';

/**
 * An item joined with what its shelf knows. The `rank` that `PLACED` sorts by is left out of this
 * type, as nothing after the sort needs it.
 */
interface Placed {
  item: Item;
  category: string;
  /**
   * One "label: value" per entry, the item's own lines before those of its shelf.
   */
  facts: string[];
}

/** The best known of every department first, so that long lists begin with a bit of everything. */
const PLACED: Placed[] = SHELVES.flatMap((shelves) =>
  shelves
    .flatMap(({ category, facts, items }) =>
      items.map((item) => ({ item, category, facts: [item.facts, facts] })),
    )
    .map((placed, rank) => ({
      ...placed,
      facts: placed.facts.flatMap((line) => line?.split('; ') ?? []),
      rank,
    })),
).sort((one, other) => one.rank - other.rank);

/**
 * Tags are numbered from 1 by first appearance in `PLACED`, so moving products or adding a tag can
 * shift the ids of others.
 */
const TAGS = [...new Set(PLACED.flatMap(({ item }) => item.tags ?? []))];
const tagId = (tag: string) => String(TAGS.indexOf(tag) + 1);

/**
 * Both a missing amount and 0 become null, so a price of zero can't be expressed; 59.9 becomes
 * "59.90".
 */
const money = (amount: number | undefined) => (amount ? amount.toFixed(2) : null);

/** The code on the scale's label for weighed goods, and the maker's barcode for all others. */
function codeOf({ id, weight }: Item): string {
  if (!weight) return String(id).padStart(13, '0');
  const digits = `7890000${String(id).padStart(5, '0')}`;
  // EAN-13 check digit: weights 1 and 3 alternate from the left. For id 1201 the twelve digits are
  // 789000001201 and the sum is 50. The outer `% 10` in the next line then gives 0; without it
  // "10" would be appended, making fourteen digits.
  const sum = [...digits].reduce((total, digit, at) => total + Number(digit) * (at % 2 ? 3 : 1), 0);
  return `${digits}${(10 - (sum % 10)) % 10}`;
}

/** A category with its department, which comes first: collectors see an order line under its first category. */
const withDepartment = (category: string) =>
  category.length > 2 ? [category.slice(0, -2), category] : [category];

function detailsOf({ name, weight, step, piece }: Item, facts: string[]) {
  // Pack, step or average piece, whichever the item has; the label below tells the customer which
  // kind of weight it is.
  const kilograms = weight ?? step ?? piece ?? 0;
  const text =
    kilograms < 1 ? `${Math.round(kilograms * 1000)} g` : `${String(kilograms).replace('.', ',')} kg`;
  return [
    ...(name.includes(brandOf(name)) ? [{ name: 'Marca', value: brandOf(name) }] : []),
    { name: weight ? 'Peso com embalagem' : 'Peso aproximado da unidade', value: text },
    ...facts.map((fact) => {
      // Only the first ": " parts label from value; later ones are put back by the join.
      const [label, ...value] = fact.split(': ');
      return { name: label!, value: value.join(': ') };
    }),
  ];
}

/**
 * Fields common to shelved goods and add-ons. `position` and `categories` are missing here, so
 * each caller must supply them.
 */
function productOf(item: Item, facts: string[]): Row {
  const { id, name, price, sale, club, step, piece, weight, choice } = item;
  return {
    id: String(id),
    product_class: 'simple',
    is_active: true,
    sku: codeOf(item),
    visibility: 'all',
    name,
    brand: brandOf(name),
    description: `<p>${item.text}</p>`,
    extra_attributes: detailsOf(item, facts),
    pricing_list: money(price),
    pricing_sale: money(sale),
    exclusive_pricing_sale: money(club),
    cost: Number((price * 0.7).toFixed(2)),
    unit_type: step ? 'by_weight' : piece ? 'weight_by_unit' : 'regular',
    weight: (weight ?? step ?? piece ?? 0).toFixed(3),
    average_weight: (weight ?? step ?? piece ?? 0).toFixed(3),
    variable_weight: !weight,
    hide_customer_notes: false,
    track_inventory: true,
    quantity: null,
    min_stock: 0,
    shippable: true,
    highlighted: null,
    disabled: false,
    restricted_customers: false,
    internal_product_code: null,
    data: {},
    created: CREATED,
    updated: CREATED,
    product_type: '1',
    options: choice ? choiceId(choice) : null,
    addons: (item.extras ?? []).map(String),
    tags: (item.tags ?? []).map(tagId),
  };
}

/** `place` is the product's index in the list of all products, best known first. */
function inventoryOf(item: Item, place: number): Row[] {
  const { id, price, sale, club, notIn = [], soldOut = [], offerIn, left, limit } = item;
  // A store in `notIn` gets no row at all, while one in `soldOut` keeps its row with a quantity of
  // 0.
  return STORES.filter((store) => !notIn.includes(store.id)).map((store) => {
    // Outside level 1 the price is rounded to ten centavos and lowered by one: 49.9 at a level of
    // 1.1 gives 54.89. A missing price passes through and ends as null.
    const priceHere = (amount: number | undefined) =>
      money(
        amount && store.priceLevel !== 1 ? Math.round(amount * store.priceLevel * 10) / 10 - 0.01 : amount,
      );
    const offered = !offerIn || offerIn.includes(store.id);
    // Stock and sales vary by a formula instead of chance, so they repeat on each run. Without
    // `left`, stock lies between 60 and 149: product 701 in store 2 gets 60 + 4933 % 90 = 133.
    return {
      id: `${id}${store.id}`,
      is_active: true,
      quantity: soldOut.includes(store.id) ? 0 : (left ?? 60 + ((id * 7 + Number(store.id) * 13) % 90)),
      // Units sold in the store itself: more for better known products, with some variation between stores.
      sold: Math.round(9000 / (15 + place)) + ((id * 7 + Number(store.id) * 13) % 60),
      min_stock: 0,
      max_quantity_per_sale: limit ?? 0,
      pricing_list: priceHere(price),
      pricing_sale: offered ? priceHere(sale) : null,
      exclusive_pricing_sale: offered ? priceHere(club) : null,
      created: CREATED,
      updated: CREATED,
      warehouse: store.id,
      product: String(id),
    };
  });
}

/** Two pictures each: the pack, then what is inside. */
const picturesOf = ({ id, name }: Item): Row[] =>
  [`product-${id}.svg`, `product-inside-${id}.svg`].map((file, at) => ({
    id: `${id}${at}`,
    alt: name,
    file,
    file_url: `/media/${file}`,
    content_type: 'image/svg+xml',
    extension: 'svg',
    is_secure: false,
    position: at,
    created: CREATED,
    updated: CREATED,
    product: String(id),
  }));

/**
 * Positions count down, so the best known product has the highest and the last has 1. An item of
 * category 201 with `also: ['15']` ends up in 2, 201 and 15; the set drops repeats.
 */
const PRODUCTS: Row[] = PLACED.map(({ item, category, facts }, at) => ({
  ...productOf(item, facts),
  position: PLACED.length - at,
  categories: [...new Set([category, ...(item.also ?? [])].flatMap(withDepartment))],
}));

/**
 * The spread comes first so that the fields after it replace the class, visibility and type set by
 * `productOf`.
 */
const ADDONS: Row[] = EXTRAS.map((item) => ({
  ...productOf(item, []),
  product_class: 'addon',
  visibility: 'not_visible',
  product_type: '2',
  position: 0,
  categories: [],
}));

const idsOf = (products: Row[]) => products.map((product) => product.id);
/**
 * `field` must name a list of ids, matched whole. Results keep the order of `PRODUCTS`, best known
 * first.
 */
const holding = (field: string, id: string) =>
  idsOf(PRODUCTS.filter((product) => (product[field] as string[]).includes(id)));

/**
 * Takes a department such as '1' as well as a category such as '101', because products list both.
 * Add-ons are never among the results.
 */
export const productsIn = (category: string) => holding('categories', category);

/** The drawing of every product's picture, by the product's id. */
export const LOOKS = new Map(
  [...PLACED.map(({ item }) => item), ...EXTRAS].map(({ id, name, look }) => [String(id), { name, look }]),
);

/**
 * Add-ons get product and picture records, but stock rows and the stock-keeping list cover shelved
 * goods only. Link ids join both numbers: product 311 with add-on 2 gives "3112".
 */
export const PRODUCT_RECORDS: Seed = {
  Product: [...PRODUCTS, ...ADDONS],
  Inventory: PLACED.flatMap(({ item }, place) => inventoryOf(item, place)),
  ProductMedia: [...PLACED.map(({ item }) => item), ...EXTRAS].flatMap(picturesOf),
  /** The same goods as the stock-keeping system lists them. */
  RemoteProductViewSet: PRODUCTS.map(({ id, sku, name }) => ({ id, code: sku, name })),
  ProductTag: TAGS.map((value) => ({ id: tagId(value), value, products: holding('tags', tagId(value)) })),
  ProductAddonLink: PLACED.flatMap(({ item }) =>
    (item.extras ?? []).map((extra) => ({
      id: `${item.id}${extra}`,
      from_product: String(item.id),
      to_product: String(extra),
      force_on_cart: false,
    })),
  ),
};
