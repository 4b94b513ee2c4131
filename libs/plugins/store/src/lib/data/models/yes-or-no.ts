/** A flag as the lists of the back office show it. */
export const yesOrNo = (flag: unknown): string => (flag ? 'Yes' : 'No');
