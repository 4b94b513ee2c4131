import { Injectable } from '@angular/core';

const PICTURES = '/assets/corvana/images/creditcard';

/** Knows the pictures of card brands, by the name that the server gives a brand. */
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
}
