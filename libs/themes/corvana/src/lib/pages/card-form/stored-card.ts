import type { BrevaneDataStore } from '@qov/core/services';
import { CreditCardModel } from '@qov/plugins/store';
import { map, type Observable } from 'rxjs';

/** The attributes that the server gives of a stored card. */
export type ShownCard = Pick<CreditCardModel, 'alias' | 'cc_last_digits' | 'cc_exp_month' | 'cc_exp_year'>;

const asText = ({ alias, cc_last_digits, cc_exp_month, cc_exp_year }: ShownCard) =>
  [alias, cc_last_digits, Number(cc_exp_month), cc_exp_year].join();

/** The customer's newest card with the same attributes. */
export function findStored(
  store: BrevaneDataStore,
  user: string,
  card: ShownCard,
): Observable<CreditCardModel | undefined> {
  return store
    .findAll(CreditCardModel, { filter: { user__id: user }, sort: '-id' })
    .pipe(map((found) => found.getModels().find((stored) => asText(stored) === asText(card))));
}
