/** The factor for an amount's font size, so that long amounts fit their column. */
export const amountSize = (amount: unknown): number => {
  const value = Number(amount);
  return value > 1000 ? 0.75 : value > 100 ? 0.95 : 1;
};
