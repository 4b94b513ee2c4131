import { MEASURE_MASK, MONEY_MASK } from '@qov/core/decorator';

/** The numbers that the staff's rules for rejecting customers can compare. Scores are text at some bureaus. */
export const REPROVE_AMOUNTS = {
  'Consultation.debts_amount': MONEY_MASK,
  'Consultation.percentage': MEASURE_MASK,
  'Debt.value': MONEY_MASK,
};
