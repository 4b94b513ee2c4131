import type { Call, Entry, Extension, TypeName, TypeRules } from '../extension.ts';
import { isWeighed, pricesIn, pricesOf, storeOf, type Prices } from '../prices.ts';
import { invalid } from '../refusal.ts';
import { isForSale } from '../stock.ts';
import { idsIn, isObject } from '../values.ts';
import { takePictures } from './uploads.ts';

/** Products and their stock, with prices computed from the entered ones. */
export const CATALOG: Extension = {
  actions: {
    'GET store/product/:id/create_update_inventory': (call) => {
      fillStores(call.find('Product', call.params.id), call);
      return call.plain({ data: {} });
    },

    'GET store/discount/catalog-rule/discount_options': (call) =>
      call.plain({
        data: {
          Product: ['name', 'brand', 'sku', 'unit_type', 'pricing_list'],
          ProductCategory: ['name', 'slug'],
          Warehouse: ['name', 'city'],
        },
      }),
  },

  types: {
    Product: {
      // The product page shows this table of details but leaves it out of `fields`.
      always: ['extra_attributes'],
      computed: {
        price: priceHere('price'),
        kilogram_price: priceHere('kilogram_price'),
        base_price: priceHere('base_price'),
        is_in_promotion: priceHere('is_in_promotion'),
        is_in_exclusive_promotion: priceHere('is_in_exclusive_promotion'),
        // The price that product cards show, so that a list sorted by price looks sorted.
        pricing_sorting: (product, call) =>
          priceHere(isWeighed(product) ? 'kilogram_price' : 'price')(product, call),
        option_required: ({ options }, { world }) => !!world.get('ProductOptions', options)?.is_required,
      },
      saved: (product, call, before) => {
        keepInStep('categories', 'ProductCategory', 'products')(product, call, before);
        keepInStep('tags', 'ProductTag', 'products')(product, call, before);
        takePictures(product, call);
      },
    },
    ProductCategory: {
      computed: {
        background_image_url: fileOf('background_image'),
        icon_url: fileOf('icon'),
        banner_url: fileOf('banner'),
      },
      saved: keepInStep('products', 'Product', 'categories'),
    },
    ProductTag: { saved: keepInStep('products', 'Product', 'tags') },
    ProductType: { saved: keepInStep('data', 'ProductAttribute', 'ProductType') },

    Inventory: {
      computed: {
        product_id: (inventory) => inventory.product,
        product_name: ({ product }, { world }) => world.get('Product', product)?.name,
        warehouse_name: ({ warehouse }, { world }) => world.get('Warehouse', warehouse)?.name,
        unit_type: ({ product }, { world }) => world.get('Product', product)?.unit_type,
        is_available: (inventory, { world }) => {
          const product = world.get('Product', inventory.product);
          return !!product && isForSale(product, inventory);
        },
        get_pricing_list: (inventory) => inventory.pricing_list,
        get_pricing_sale: (inventory) => inventory.pricing_sale,
        get_exclusive_pricing_sale: (inventory) => inventory.exclusive_pricing_sale,
        price: priceOf('price'),
        kilogram_price: priceOf('kilogram_price'),
        base_price: priceOf('base_price'),
      },
    },

    Warehouse: {
      // The search for stores near an address reads distances from `extra_data` and would fail on null.
      saving: (values, before) => {
        if (before && !('extra_data' in values)) return;
        values.extra_data ??= {};
        if (!isObject(values.extra_data)) throw invalid('"extra_data" precisa ser um objeto JSON.');
      },
    },
  },
};

function priceHere(name: keyof Prices) {
  return (product: Entry, call: Call) => pricesIn(call.world, product, storeOf(call))[name];
}

function priceOf(name: keyof Prices) {
  return (inventory: Entry, { world }: Call) => {
    const product = world.get('Product', inventory.product);
    return product && pricesOf(product, inventory)[name];
  };
}

/** The picture's URL, so that the app need not load the linked `Media` record. */
function fileOf(link: string) {
  return (row: Entry, { world }: Call) => world.get('Media', row[link])?.file_url ?? '';
}

/** Keeps a link in both directions equal: after a save, the linked records gain or lose the link back. */
function keepInStep(field: string, otherType: TypeName, back: string): NonNullable<TypeRules['saved']> {
  return (row, { world }, before) => {
    const now = idsIn(row[field]);
    const earlier = idsIn(before?.[field]);
    for (const id of new Set([...now, ...earlier])) {
      const other = world.get(otherType, id);
      if (!other || now.includes(id) === earlier.includes(id)) continue;
      const others = idsIn(other[back]).filter((one) => one !== row.id);
      world.change(otherType, id, { [back]: now.includes(id) ? [...others, row.id] : others });
    }
  };
}

/** Puts a product into the stores that do not keep it yet, at its general prices. */
function fillStores(product: Entry, { world }: Call): void {
  const { pricing_list, pricing_sale, exclusive_pricing_sale, min_stock } = product;
  const keeping = new Set(world.with('Inventory', 'product', product.id).map(({ warehouse }) => warehouse));
  const now = new Date().toISOString();
  for (const store of world.all('Warehouse')) {
    if (keeping.has(store.id)) continue;
    world.add('Inventory', {
      is_active: true,
      quantity: Number(product.quantity) || 0,
      min_stock: min_stock ?? 0,
      max_quantity_per_sale: 0,
      pricing_list,
      pricing_sale,
      exclusive_pricing_sale,
      created: now,
      updated: now,
      warehouse: store.id,
      product: product.id,
    });
  }
}
