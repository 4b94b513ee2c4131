/** How much smaller than usual an amount is written, so that a long one fits its column. */
export const amountSize = (amount: unknown): number => {
  const value = Number(amount);
  return value > 1000 ? 0.75 : value > 100 ? 0.95 : 1;
};
