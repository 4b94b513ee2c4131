import { inject, Injectable, Injector } from '@angular/core';
import type { ErrorResponse, Query, QueryResult } from '@qov/core/data';
import { BrevaneDataStore } from '@qov/core/services';
import { Subject, type Observable } from 'rxjs';
import type { AvailableShippingMethod } from '../interfaces/Checkout.interface';
import { BookingSlotModel } from '../models/BookingSlot.model';
import type { ShippingMethodModel } from '../models/ShippingMethod.model';
import { BookingService } from './booking.service';

const FAILURE = 'Ops. Não foi possível continuar, por favor tente novamente';

/** Checks and conversions that the steps of the checkout share and that need no cart. */
@Injectable({ providedIn: 'root' })
export class CheckoutService {
  private readonly store = inject(BrevaneDataStore);
  private readonly booking = inject(BookingService);

  getPickupShippingMethods(shippingMethods?: AvailableShippingMethod[] | null): AvailableShippingMethod[] {
    return (shippingMethods ?? []).filter(({ type }) => type === 'pickup');
  }

  getDeliveryShippingMethods(shippingMethods?: AvailableShippingMethod[] | null): AvailableShippingMethod[] {
    return (shippingMethods ?? []).filter(({ type }) => type === 'delivery');
  }

  /** Whether a method delivers to the postal code. True for one without `store_postal_codes` and for an empty list. */
  checkPostalCodeAvailability(
    postalcode: string | number,
    deliveryShippingMethods?: ShippingMethodModel[] | null,
  ): boolean {
    const code = Number(postalcode);
    if (!deliveryShippingMethods?.length) return true;
    return deliveryShippingMethods.some(({ store_postal_codes }) =>
      store_postal_codes
        ? store_postal_codes.some(
            (range) => Number(range.postal_code_start) <= code && code <= Number(range.postal_code_end),
          )
        : true,
    );
  }

  /** Every slot of a shipping method from a day on, page after page. */
  getBookingSlots(
    shippingMethodId: string,
    today: Date,
    params?: Query | null,
  ): Observable<QueryResult<BookingSlotModel>> {
    const query = params ?? {
      filter: { day__gte: this.booking.getISODay(today), shipping_methods__id: shippingMethodId },
      page: { size: 10, number: 1 },
    };
    return this.store.findAllPages2(BookingSlotModel, query);
  }

  /** Makes slots unavailable for which there is no time left to prepare an order. */
  evaluateBookingSlots(bookingSlots: BookingSlotModel[]): BookingSlotModel[] {
    for (const slot of bookingSlots) if (slot.in_safe_time) slot.is_available = false;
    return [...bookingSlots];
  }

  /** The amount behind a money field such as "R$ 12,34". */
  changeButAsFloat(formChange: string): number {
    return Number(formChange.replace(/\D/g, '')) / 100;
  }

  // This app doesn't use the members below.

  private readonly injector = inject(Injector);

  openFromReview = false;

  private readonly submits = new Subject<void>();
  private readonly returns = new Subject<void>();
  private readonly loadings = new Subject<boolean>();

  sendSubmitEvent(): void {
    this.submits.next();
  }

  getSubmitEvent(): Observable<void> {
    return this.submits.asObservable();
  }

  sendReturnEvent(): void {
    this.returns.next();
  }

  getReturnEvent(): Observable<void> {
    return this.returns.asObservable();
  }

  async setIsLoadingEvent(isLoading: boolean): Promise<Observable<boolean>> {
    this.loadings.next(isLoading);
    return this.getIsLoadingEvent();
  }

  getIsLoadingEvent(): Observable<boolean> {
    return this.loadings.asObservable();
  }

  /** Tells the customer why they cannot go on. */
  async showErrorAlert(error?: Pick<ErrorResponse, 'errors'> | null): Promise<void> {
    const details = (error?.errors ?? []).map(({ detail }) => detail).filter(Boolean);
    const { AlertComponent, Overlays } = await import('@qov/themes/velmora');
    const alert = await this.injector.get(Overlays).modals.create({
      component: AlertComponent,
      componentProps: { content: [FAILURE, ...details].join('\n') },
    });
    await alert.present();
  }
}
