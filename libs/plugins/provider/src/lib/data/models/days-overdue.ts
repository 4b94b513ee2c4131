import { differenceInDays } from 'date-fns';

/** Whole days since a bill fell due, negative before; none where the ERP gives no day. */
export const daysOverdue = (due: unknown): number | undefined =>
  due instanceof Date ? differenceInDays(new Date(), due) : undefined;
