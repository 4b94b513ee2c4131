/** Query filters for offers, by the names that the widgets' attributes and the catalogue's URL use. */
export const PROMOTION_FILTERS = new Map([
  ['promotion', { is_in_promotion: true }],
  ['exclusive_promotion', { is_in_exclusive_promotion: true }],
]);
