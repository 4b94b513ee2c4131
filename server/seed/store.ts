import type { Seed } from '../world.ts';
import { categoryRecords } from './store/categories.ts';
import { CHOICE_RECORDS } from './store/choices.ts';
import { FAVORITE_RECORDS } from './store/favorites.ts';
import { PRODUCT_RECORDS, productsIn } from './store/products.ts';
import { STORE_RECORDS } from './store/stores.ts';
import { PRODUCT_TYPE_RECORDS } from './store/types.ts';

/** Stores, categories and products of the supermarket chain. */
export const STORE_SEED: Seed = {
  ...STORE_RECORDS,
  ...categoryRecords(productsIn),
  ...PRODUCT_RECORDS,
  ...CHOICE_RECORDS,
  ...PRODUCT_TYPE_RECORDS,
  ...FAVORITE_RECORDS,
};
