/*
 * Reads the enabled payment methods and then the customer's saved cards for them, and offers both
 * as one value. `begin` may start this ahead; a later `get` emits that answer first and then a
 * fresh one, so a subscriber must be ready for two values.
 */
import { inject, Injectable } from '@angular/core';
import { ErrorResponse } from '@qov/core/data';
import { BrevaneDataStore } from '@qov/core/services';
import { CreditCardModel, PaymentMethodModel } from '@qov/plugins/store';
import { map, of, switchMap, throwError, type Observable } from 'rxjs';
import { customerId } from '../../../kit';
import { ReadAhead } from '../read-ahead';

/** The shop's payment methods and the signed-in customer's cards. Not all of them suit every order. */
export interface PaymentsOnOffer {
  methods: PaymentMethodModel[];
  /** The cards that the customer has saved for reuse. */
  cards: CreditCardModel[];
}

@Injectable({ providedIn: 'root' })
export class PaymentsReader {
  private readonly store = inject(BrevaneDataStore);
  private readonly customer = customerId();
  /**
   * Keyed by the user's id, so an answer requested for one customer is not given to the next who
   * signs in.
   */
  private readonly offers = new ReadAhead((userId) => this.read(userId));

  /** Starts the request ahead, from the previous step of the checkout. */
  begin(): void {
    const id = this.customer();
    if (id) this.offers.begin(id);
  }

  /**
   * Without a customer it fails with the status 401 instead of sending a request.
   */
  get(): Observable<PaymentsOnOffer> {
    const id = this.customer();
    return id ? this.offers.get(id) : throwError(() => new ErrorResponse(401));
  }

  /**
   * The cards wait for the methods, whose ids their filter needs. Without methods there is no
   * second request, and the list of cards is empty.
   */
  private read(userId: string): Observable<PaymentsOnOffer> {
    return this.store.findAll(PaymentMethodModel, { filter: { enabled: true }, include: 'icon' }).pipe(
      map((found) => found.getModels()),
      switchMap((methods) =>
        methods.length
          ? this.findCards(userId, methods).pipe(map((cards) => ({ methods, cards })))
          : of({ methods, cards: [] }),
      ),
    );
  }

  private findCards(userId: string, methods: PaymentMethodModel[]): Observable<CreditCardModel[]> {
    // Methods 3 and 7 become the filter "3,7". Cards for one-time use are left out.
    const query = {
      include: 'billing_address',
      filter: {
        one_time_use: 0,
        payment_method__id__in: methods.map(({ id }) => id).join(','),
        user__id: userId,
      },
    };
    return this.store.findAll(CreditCardModel, query).pipe(map((found) => found.getModels()));
  }
}
