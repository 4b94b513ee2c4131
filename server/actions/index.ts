import type { Extension } from '../extension.ts';
import { ACCOUNT } from './account.ts';
import { ADDRESSES } from './addresses.ts';
import { CATALOG } from './catalog.ts';
import { PAGES } from './pages.ts';
import { PASSWORD_RESET } from './password-reset.ts';
import { PRODUCT_LISTS } from './product-lists.ts';
import { STORE_RIGHTS } from './store-rights.ts';
import { START } from './start.ts';
import { STORES } from './stores.ts';
import { UPLOADS } from './uploads.ts';

/** Every subject of the store server. Later ones win where two give a right for the same deed. */
export const EXTENSIONS: Extension[] = [
  START,
  ACCOUNT,
  PASSWORD_RESET,
  ADDRESSES,
  UPLOADS,
  PAGES,
  STORE_RIGHTS,
  CATALOG,
  PRODUCT_LISTS,
  STORES,
];
