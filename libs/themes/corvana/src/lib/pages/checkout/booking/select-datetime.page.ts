import {
  afterRenderEffect,
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  input,
  linkedSignal,
  untracked,
  viewChild,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { AnalyticsService } from '@qov/core/services';
import {
  BookingService,
  ShoppingCartService,
  type BookingDay,
  type BookingSlotModel,
} from '@qov/plugins/store';
import { map, switchMap } from 'rxjs';
import { SliderDotsComponent } from '../../../components/slider/slider-dots.component';
import { SliderComponent } from '../../../components/slider/slider.component';
import { Dialogs, EmptyComponent, LoadedComponent, PageHistory } from '../../../kit';
import { CheckoutCart } from '../checkout-cart.service';
import { CheckoutStep, openStep } from '../checkout-step';
import { PaymentsReader } from '../select-payment/payments-reader.service';
import { dateOf, hourOf, weekdayOf } from '../../../components/order-facts/slot-time';
import { StepFooterComponent } from '../step-footer.component';
import { StepHeaderComponent } from '../step-header.component';
import { SlotReader } from './slot-reader.service';

/** Lets the customer choose another time. Resolves to the cart with it, or to undefined when they back out. */
export const reschedule = (dialogs: Dialogs) => openStep(dialogs, SelectDatetimePage, 'Dia e horário');

/** The step of the checkout in which the customer books the time of the delivery or pickup. */
@Component({
  selector: 'qov-select-datetime',
  imports: [
    EmptyComponent,
    IonContent,
    IonRadio,
    IonRadioGroup,
    LoadedComponent,
    SliderComponent,
    SliderDotsComponent,
    StepFooterComponent,
    StepHeaderComponent,
  ],
  templateUrl: './select-datetime.page.html',
  styleUrl: './select-datetime.page.css',
})
export class SelectDatetimePage {
  private readonly cartService = inject(ShoppingCartService);
  private readonly checkoutCart = inject(CheckoutCart);
  private readonly slots = inject(SlotReader);
  private readonly booking = inject(BookingService);
  private readonly analytics = inject(AnalyticsService);
  private readonly dialogs = inject(Dialogs);
  private readonly router = inject(Router);
  private readonly history = inject(PageHistory);
  private readonly step = new CheckoutStep('booking', 'SelectDatetimePage');

  /** Query parameters that tell why the customer has to choose a time again. */
  readonly deadlineReached = input<string>();
  readonly shippingMethodChanged = input<string>();

  // After every change the stream emits the same record again, which a signal would take for unchanged.
  private readonly cart = toSignal(this.cartService.cartChanges, { equal: () => false });

  protected readonly times = this.step.load(
    () =>
      this.checkoutCart.shipped().pipe(
        switchMap(({ shipping_method }) => {
          const method = shipping_method!.id;
          return this.slots.ofMethod.get(method).pipe(map((slots) => ({ method, slots })));
        }),
      ),
    // The slots of another shipping method cannot be booked.
    ({ method }) => method === this.cart()?.shipping_method?.id,
  );

  /** Without days that have ended since the slots were read. */
  private readonly all = computed(() =>
    this.times.hasValue() ? this.times.value().slots.filter(({ day }) => day >= this.booking.today) : [],
  );
  /** In the order of the server's answer. */
  private readonly days = computed(() =>
    Object.entries(this.booking.groupBookingSlotsByDay(this.all())).map(([key, day]) => ({
      key,
      ...day,
      // As texts, which stay what they are until the page notices another time zone.
      dayAndMonth: dateOf(day.date),
      weekday: weekdayOf(day.date),
    })),
  );
  protected readonly strip = computed(() => [...this.days()].sort((one, other) => +one.date - +other.date));

  private readonly picked = this.step.pick(({ booking_slot }) => booking_slot?.id);
  private readonly wanted = computed(() => this.picked() ?? this.cart()?.booking_slot?.id);
  /** The slot picked here, or else the one that the cart has, as long as it can be booked. */
  protected readonly chosen = computed(() =>
    this.all().find((slot) => slot.id === this.wanted() && slot.is_available),
  );

  /** A calendar date, such as "2026-01-31": in another time zone, the day begins at another moment. */
  private readonly pickedDay = linkedSignal<unknown, string | undefined>({
    source: this.wanted,
    computation: () => undefined,
  });
  protected readonly day = computed(() => {
    const days = this.days();
    return (
      days.find(({ key }) => key === this.pickedDay()) ??
      days.find(({ bookingSlots }) => bookingSlots.includes(this.chosen()!)) ??
      days.find(hasPlace)
    );
  });

  private readonly row = viewChild<unknown, ElementRef<HTMLElement>>('slider', { read: ElementRef });

  protected readonly hasPlace = hasPlace;
  protected readonly hourOf = hourOf;

  constructor() {
    const payments = inject(PaymentsReader);
    effect(() => {
      // Reads the payment methods ahead, for the next step.
      if (this.times.hasValue()) untracked(() => payments.begin());
    });
    const firstDay = +this.booking.today;
    effect(() => {
      // A new day adds one at the end of the strip, and in another time zone it may add one at the start.
      if (+this.booking.today !== firstDay) untracked(() => this.times.reload());
    });
    afterRenderEffect(() => {
      const isOwnTap = this.pickedDay() !== undefined;
      if (!this.day() || isOwnTap) return;
      // The day of the booked slot may be outside the visible part of the row.
      const shown = this.row()?.nativeElement.querySelector('[aria-pressed="true"]');
      shown?.scrollIntoView({ block: 'nearest', inline: 'center' });
    });
    effect(() => {
      if (this.deadlineReached())
        void this.explain(
          'Você passou do prazo para concluir a compra, por favor, escolha um horário novamente',
        );
      if (this.shippingMethodChanged())
        void this.explain('Você alterou o método de envio, por favor escolha um horário novamente');
    });
  }

  private async explain(reason: string): Promise<void> {
    // Open dialogs belong to the page that the customer had to leave.
    await this.dialogs.closeAll();
    void this.dialogs.tell('', reason);
    // "Back" then leads to the step before this one, and not to those that need a booked time.
    this.history.isReturning = true;
    // Removes the query parameters, so that the next visit doesn't repeat the message.
    await this.router.navigate(['/checkout/booking'], { replaceUrl: true });
  }

  protected show(day: string): void {
    this.pickedDay.set(day);
  }

  protected pick(id: string): void {
    this.picked.set(id);
    // The day stays selected, even if its slot can no longer be booked.
    this.show(this.day()!.key);
  }

  protected async save(): Promise<void> {
    const isSaved = await this.step.save(
      'Reservando o seu horário',
      () => this.cartService.setBookingSlot(this.chosen()!),
      (cart) => this.track(cart.booking_slot!),
    );
    // Another customer may have booked the slot.
    if (!isSaved) this.times.reload();
  }

  private track({ day, time_start, time_end }: BookingSlotModel): void {
    this.analytics.pixelEvent('Schedule', { day: this.booking.getISODay(day), time_start, time_end });
  }
}

const hasPlace = ({ bookingSlots }: BookingDay) => bookingSlots.some((slot) => slot.is_available);
