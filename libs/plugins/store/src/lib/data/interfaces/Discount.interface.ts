/** How the value of a discount rule counts, as choices of a select. */
export const DiscountTypeOptions = [
  { name: 'Fixed Ammount', id: 'fixed' },
  { name: 'Percentage Ammount', id: 'percentage' },
];
