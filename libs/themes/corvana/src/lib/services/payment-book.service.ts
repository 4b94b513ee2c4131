import { Injectable } from '@angular/core';
import type { CreditCardModel, PaymentChoice, PaymentMethodModel } from '@qov/plugins/store';

const PICTURES = '/assets/corvana/images/creditcard';

/** A payment in words, as the customer chose it. */
export interface PaymentText {
  /** The name of the payment method that charges the card. */
  gateway?: string;
  picture?: string;
  name?: string;
  detail?: string;
  /** The cash amount for which the customer wants change. */
  change?: number;
}

/** Puts payments into words. The keys of `cardIcons` are the server's names of card brands. */
@Injectable({ providedIn: 'root' })
export class PaymentBookService {
  readonly cardIcons: Readonly<Record<string, string | undefined>> = {
    visa: `${PICTURES}/visa/png/visa-logo_73_1x.png`,
    mastercard: `${PICTURES}/mastercard/svg/mc_vrt_pos.svg`,
    amex: `${PICTURES}/icons/amex.svg`,
    dinersclub: `${PICTURES}/icons/dinners.svg`,
    discover: `${PICTURES}/icons/discover.svg`,
    jcb: `${PICTURES}/icons/jcb.svg`,
    hipercard: `${PICTURES}/icons/hipercard.svg`,
    elo: `${PICTURES}/elo/png/Elo_4Cores_Pos.png`,
    maestro: `${PICTURES}/icons/maestro.svg`,
  };

  /** The picture of a stored card: a plain card if its brand has none. */
  readonly pictureOf = ({ cc_brand: brand }: CreditCardModel): string | undefined =>
    brand ? (this.cardIcons[brand] ?? `${PICTURES}/icons/card.svg`) : undefined;

  describe(method?: PaymentMethodModel | null, choice?: PaymentChoice | null): PaymentText {
    // The shop may have deleted the method since; what the customer chose is known all the same.
    if (choice?.creditCardLast4 && (method?.payment_type ?? 'card') === 'card')
      return {
        gateway: method?.display_name,
        picture: this.cardIcons[choice.creditCardBrand ?? ''],
        name: choice.creditCardAlias,
        detail: `**** ${choice.creditCardLast4}`,
      };
    const chosen = choice?.cc_brand ? 'Cartão' : choice?.change ? 'Dinheiro' : undefined;
    return {
      picture: method?.icon?.absoluteUrl,
      name: method?.display_name ?? chosen,
      detail: choice?.cc_brand,
      change: choice?.change,
    };
  }
}
