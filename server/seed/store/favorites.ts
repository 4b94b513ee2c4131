import type { Seed } from '../../world.ts';
import { productsIn } from './products.ts';

const ANA = '2';

/** Ana's favourites: fruit, milk and sweets, more than one page of them. */
const MARKED = ['101', '401', '1102'].flatMap((category) => productsIn(category).slice(0, 7));

export const FAVORITE_RECORDS: Seed = {
  ProductFavorite: MARKED.map((product, at) => ({ id: String(at + 1), user: ANA, product })),
};
