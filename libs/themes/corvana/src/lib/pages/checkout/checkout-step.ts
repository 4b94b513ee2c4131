import { effect, inject, signal, untracked, type Type, type WritableSignal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { NavController } from '@ionic/angular/nav-controller';
import { sameContent, whyFailed } from '@qov/core/data';
import { AnalyticsService } from '@qov/core/services';
import { AlreadyOrdered, ShoppingCartService, type CartModel } from '@qov/plugins/store';
import {
  catchError,
  distinctUntilChanged,
  filter,
  firstValueFrom,
  map,
  NEVER,
  pairwise,
  type Observable,
} from 'rxjs';
import {
  customerId,
  Dialogs,
  innerPath,
  loadOnVisit,
  pageVisits,
  presence,
  SessionEnd,
  wayBack,
} from '../../kit';
import { CheckoutCart } from './checkout-cart.service';

/** Opens a step over the page. Resolves to the cart as it was saved, or to undefined when nothing was. */
export async function openStep(
  dialogs: Dialogs,
  step: Type<unknown>,
  name: string,
): Promise<CartModel | undefined> {
  return (await dialogs.open<{ cart?: CartModel }>(step, { name }))?.cart;
}

/** The server's reasons follow, one a line. */
const FAILURE = 'Ops. Não foi possível continuar, por favor tente novamente';

/**
 * A step of the checkout. As a page it leads on to the next step; as a modal it closes with the saved cart. Needs the
 * injection context of the page's component.
 */
export class CheckoutStep {
  private readonly cart = inject(ShoppingCartService);
  private readonly checkoutCart = inject(CheckoutCart);
  private readonly analytics = inject(AnalyticsService);
  private readonly dialogs = inject(Dialogs);
  private readonly sessionEnd = inject(SessionEnd);
  private readonly navigation = inject(NavController);
  private readonly customer = customerId();
  /** Null when a route shows the step. */
  private readonly overlay = inject(IonModalToken, { optional: true });
  /** The URL that a link has asked for in place of the next step. */
  private redirect?: string;
  private readonly isHere = presence();
  private readonly backToCart = wayBack('/home/cart', '/shopping/cart');
  private isSaving = false;

  /** `page` names the step in crash reports. */
  constructor(
    private readonly step: 'select-shipping' | 'booking' | 'select-payment',
    private readonly page: string,
  ) {
    const visits = pageVisits();
    effect(() => {
      visits();
      untracked(() => this.cart.setCheckoutStep(step));
    });
    inject(ActivatedRoute)
      .queryParams.pipe(takeUntilDestroyed())
      // The redirect still counts after the parameter is gone from the URL.
      .subscribe(({ redirect }) => (this.redirect = redirect ?? this.redirect));
  }

  /** False once the customer has left the step, or was led away: answers to its requests no longer matter then. */
  isCurrent(): boolean {
    return this.cart.getCheckoutStep() === this.step && this.isHere();
  }

  /** Reads what the step shows, at each visit. The end of the customer's session clears it. */
  load<T>(read: () => Observable<T>, isStillTrue?: (shown: T) => boolean) {
    return loadOnVisit(
      () =>
        read().pipe(
          catchError((failure: unknown) => {
            this.report(failure);
            if (!whyFailed(failure).is('cart_gone')) throw failure;
            void this.checkoutCart.leaveIfGone(failure);
            return NEVER;
          }),
        ),
      isStillTrue,
      () => this.customer() ?? 'nobody',
    );
  }

  /**
   * The customer's latest choice since the page has opened: picked here, or saved in the cart by another page. It outlives
   * the end of a booking, but not the change to another customer.
   */
  pick<T>(saved: (cart: CartModel) => T | null | undefined): WritableSignal<T | undefined> {
    const pick = signal<T | undefined>(undefined);
    // No linked signal: a covered page would miss what was booked over the review and has ended since.
    this.cart.cartChanges
      .pipe(
        filter(({ user }) => Boolean(user)),
        map((cart) => ({ owner: cart.user!.id, choice: saved(cart) ?? undefined })),
        distinctUntilChanged((one, other) => sameContent(one, other)),
        pairwise(),
        takeUntilDestroyed(),
      )
      .subscribe(([before, { owner, choice }]) =>
        pick.update((own) => (owner === before.owner ? (choice ?? own ?? before.choice) : undefined)),
      );
    return pick;
  }

  /**
   * Saves the customer's choice, reports it to the analytics services and leads on. After a failure it tells the
   * reason, keeps the choice and resolves to false.
   */
  async save(
    message: string,
    work: () => Observable<CartModel>,
    track: (cart: CartModel) => void,
  ): Promise<boolean> {
    // The message takes a moment to cover the button: two quick taps are one.
    if (this.isSaving) return true;
    this.isSaving = true;
    let failure: unknown;
    try {
      const cart = await this.dialogs.during(message, work);
      track(cart);
      if (this.isCurrent()) await this.leadOn(cart);
      return true;
    } catch (thrown) {
      failure = thrown;
    } finally {
      this.isSaving = false;
    }
    if (!(failure instanceof AlreadyOrdered)) await this.explain(failure);
    return false;
  }

  private async leadOn(cart: CartModel): Promise<void> {
    if (this.overlay) return void (await this.overlay.dismiss({ cart }));
    const wish = innerPath(this.redirect);
    const { route, options } = await firstValueFrom(this.cart.getCheckoutNextStepRoute());
    const opening = wish
      ? this.navigation.navigateForward(wish)
      : this.navigation.navigateForward(['/', ...route], options);
    // The choice is saved. If the next page can not be opened, `ScreenLoader` says so and offers another try.
    await opening.catch(() => false);
  }

  /** Leads to the cart, for a customer who does not go on with the order. */
  async giveUp(): Promise<void> {
    // A modal lies over the review of the order, which closes with it.
    if (this.overlay) await this.checkoutCart.leaveFor('/home/cart');
    else await this.backToCart();
  }

  private async explain(failure: unknown): Promise<void> {
    this.report(failure);
    if (!this.isCurrent()) return;
    if (this.checkoutCart.isSessionOver(failure)) return this.sessionEnd.offerSignIn();
    await this.dialogs.tell('Erro', [FAILURE, ...whyFailed(failure).details].join('\n'));
    await this.checkoutCart.leaveIfGone(failure);
  }

  report(failure: unknown): void {
    this.analytics.reportException(failure, this.page);
  }
}
