const KEY = 'cartMerge';

/** What the phone keeps from the first step of a merge to the last: the app may be closed in between. */
interface MergeNote {
  /** The id of the cart that stays. */
  cart: string;
  /** What lay in it before, by product; unset once it holds the products of the other cart too. */
  own?: Record<string, number>;
}

export const keepMergeNote = (note: MergeNote) => localStorage.setItem(KEY, JSON.stringify(note));

export const dropMergeNote = () => localStorage.removeItem(KEY);

export function storedMergeNote(): MergeNote | undefined {
  try {
    return (JSON.parse(localStorage.getItem(KEY) ?? 'null') as MergeNote | null) ?? undefined;
  } catch {
    return undefined;
  }
}
