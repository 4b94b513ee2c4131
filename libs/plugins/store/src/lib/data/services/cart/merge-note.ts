import { phoneStorage } from '@qov/core/data';

const KEY = 'cartMerge';

/** An unfinished merge of two carts, stored because the app may be closed before its last step. */
interface MergeNote {
  /** The id of the cart that remains after the merge. */
  cart: string;
  /** Its amounts before the merge, by product id; unset once it holds the products of the other cart too. */
  own?: Record<string, number>;
}

export const keepMergeNote = (note: MergeNote) => phoneStorage.set(KEY, JSON.stringify(note));

export const dropMergeNote = () => phoneStorage.remove(KEY);

export function storedMergeNote(): MergeNote | undefined {
  try {
    return (JSON.parse(phoneStorage.get(KEY) ?? 'null') as MergeNote | null) ?? undefined;
  } catch {
    return undefined;
  }
}
