import { storedEntry } from '@qov/core/data';

/** An unfinished merge of two carts, stored because the app may be closed before its last step. */
interface MergeNote {
  /** The id of the cart that remains after the merge. */
  cart: string;
  /** Its amounts before the merge, by product id; unset once it holds the products of the other cart too. */
  own?: Record<string, number>;
}

export const {
  get: storedMergeNote,
  set: keepMergeNote,
  remove: dropMergeNote,
} = storedEntry<MergeNote>('cartMerge');
