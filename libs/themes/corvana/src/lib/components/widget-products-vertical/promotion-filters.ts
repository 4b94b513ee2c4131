/** What narrows products down to offers, by the word that tags and the search's address have for it. */
export const PROMOTION_FILTERS = new Map([
  ['promotion', { is_in_promotion: true }],
  ['exclusive_promotion', { is_in_exclusive_promotion: true }],
]);
