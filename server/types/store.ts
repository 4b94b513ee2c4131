import type { TypeInfo } from '../world.ts';

/** The catalog: products with their prices and stock in every store. */
export const STORE_TYPES = {
  Product: {
    endpoint: 'store/product',
    one: { product_type: 'ProductType', options: 'ProductOptions' },
    many: { categories: 'ProductCategory', addons: 'Product', tags: 'ProductTag' },
    owned: {
      images: { type: 'ProductMedia', by: 'product' },
      inventory: { type: 'Inventory', by: 'product' },
    },
  },
  ProductCategory: {
    endpoint: 'store/category',
    one: { parent: 'ProductCategory', background_image: 'Media', icon: 'Media', banner: 'Media' },
    many: { products: 'Product' },
    owned: { children: { type: 'ProductCategory', by: 'parent' } },
  },
  Warehouse: { endpoint: 'store/warehouse', one: { address: 'Address' } },
  Inventory: { endpoint: 'store/inventory', one: { warehouse: 'Warehouse', product: 'Product' } },
  ProductMedia: { endpoint: 'store/product-images', one: { product: 'Product' } },
  ProductFavorite: {
    endpoint: 'store/product-favorite',
    same: { by: ['user', 'product'] },
    one: { user: 'User', product: 'Product' },
  },
  ProductTag: { endpoint: 'store/product-tag', many: { products: 'Product' } },

  ProductOptions: { endpoint: 'store/product-options', many: { options: 'Option' } },
  Option: { endpoint: 'store/option' },
  OptionsLink: {
    endpoint: 'store/product-options-link',
    one: { from_option: 'Option', to_product_option: 'ProductOptions' },
  },
  ProductAddonLink: {
    endpoint: 'store/product-addon-link',
    one: { from_product: 'Product', to_product: 'Product' },
  },

  ProductType: { endpoint: 'store/product-type', many: { data: 'ProductAttribute' } },
  ProductAttribute: { endpoint: 'store/product-attribute', many: { ProductType: 'ProductType' } },
  CatalogRules: { endpoint: 'store/discount/catalog-rule', ownType: 'CatalogRule' },
  RemoteProductViewSet: { endpoint: 'integrator/remote_product', isReadOnly: true },
  ProductAutocompleteSearchViewSet: { endpoint: 'store/product/autocomplete', isReadOnly: true },
} as const satisfies Record<string, TypeInfo>;
