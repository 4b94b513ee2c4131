import { CurrencyPipe, NgTemplateOutlet } from '@angular/common';
import {
  afterNextRender,
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  Injector,
  signal,
  untracked,
  viewChild,
  viewChildren,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Router, RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonItemOption } from '@ionic/angular/ion-item-option';
import { IonItemOptions } from '@ionic/angular/ion-item-options';
import { IonItemSliding } from '@ionic/angular/ion-item-sliding';
import { IonRouterLink } from '@ionic/angular/ion-router-link';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { whyFailed } from '@qov/core/data';
import { ENVIRONMENT } from '@qov/core/interfaces';
import { AnalyticsService, askAgainNow, HapticsService, QOVConfig, untilAnswered } from '@qov/core/services';
import { AlreadyOrdered, ShoppingCartService, type CartItemModel } from '@qov/plugins/store';
import { arrowBack, closeCircle, ticketOutline, trash, warning } from 'ionicons/icons';
import {
  first,
  firstValueFrom,
  map,
  merge,
  Subscription,
  takeUntil,
  tap,
  timeout,
  TimeoutError,
  timer,
} from 'rxjs';
import { CartDiscountCardComponent } from '../../../components/cart-discount-card/cart-discount-card.component';
import { CartProductCardComponent } from '../../../components/cart-product-card/cart-product-card.component';
import { HeaderA1Component } from '../../../components/header-a1/header-a1.component';
import { LoadingPageComponent } from '../../../components/loading-page/loading-page.component';
import { ProductOpener } from '../../../components/product-opener.service';
import { ToolbarShippingInfoComponent } from '../../../components/toolbar-shipping-info/toolbar-shipping-info.component';
import { askVoucher } from '../../../components/widget-add-voucher/widget-add-voucher.component';
import { WidgetConnectionErrorComponent } from '../../../components/widget-connection-error/widget-connection-error.component';
import { Dialogs, isLowWindow, pageVisits, presence } from '../../../kit';
import { drawnLines } from './drawn-lines';

/** The durations of scrolling to a line with a problem, and of shaking it. */
const SCROLL_MS = 700;
const SHAKE_MS = 500;
/** The time after which an error message shows if the cart has not arrived. */
const CART_TIMEOUT_MS = 5000;
/** The time after which the customer hears why the cart does not lead on yet. */
const SETTLE_TIMEOUT_MS = 15_000;

/** The messages for the server's reasons to refuse a voucher. */
const REFUSALS = new Map([
  ['no discount', 'Nenhum desconto válido para seu carrinho'],
  ['voucher invalid', 'Cupom inválido'],
  [
    'no itens on cart',
    'Nenhum item em seu carrinho. Você precisa de ao menos um item em seu carrinho para utilizar um cupom.',
  ],
]);

const CLEANING_WARNING =
  'Continuar com a limpeza do seu carrinho? Isso vai excluir todos os itens que você já escolheu.';

const STILL_CHANGING =
  'As últimas mudanças no seu carrinho ainda não foram salvas. Por favor, tente novamente em instantes.';

/** After a change the streams emit the same record again, which a signal would take for unchanged. */
const NEVER_EQUAL = { equal: () => false };

/** The cart, from which the customer goes on to the checkout. */
@Component({
  selector: 'market-cart',
  imports: [
    CartDiscountCardComponent,
    CartProductCardComponent,
    CurrencyPipe,
    HeaderA1Component,
    IonButton,
    IonContent,
    IonFooter,
    IonHeader,
    IonIcon,
    IonItem,
    IonItemOption,
    IonItemOptions,
    IonItemSliding,
    IonRouterLink,
    IonSpinner,
    LoadingPageComponent,
    NgTemplateOutlet,
    RouterLink,
    ToolbarShippingInfoComponent,
    WidgetConnectionErrorComponent,
  ],
  templateUrl: './cart.page.html',
  styleUrl: './cart.page.css',
})
export class CartPage {
  private readonly cartService = inject(ShoppingCartService);
  private readonly router = inject(Router);
  private readonly analytics = inject(AnalyticsService);
  private readonly haptics = inject(HapticsService);
  private readonly dialogs = inject(Dialogs);
  private readonly opener = inject(ProductOpener);
  private readonly env = inject(ENVIRONMENT);
  private readonly injector = inject(Injector);
  private readonly isHere = presence();

  private readonly content = viewChild.required(IonContent);
  private readonly rows = viewChildren<string, ElementRef<HTMLElement>>('row', { read: ElementRef });
  private readonly emptyMessage = viewChild<unknown, ElementRef<HTMLElement>>('emptyMessage', {
    read: ElementRef,
  });
  private readonly clearRow = viewChild(IonItemSliding);

  protected readonly icons = { arrowBack, closeCircle, ticketOutline, trash, warning };
  /** In a low window the sums scroll with the lines. */
  protected readonly isWindowLow = isLowWindow();
  protected readonly loadingProceedToCheckout = signal(false);
  private readonly hasFailed = signal(false);
  private reading = Subscription.EMPTY;

  protected readonly cart = toSignal(
    // Each reading of the cart replaces its `extra_data`, in which `setCartVersion` notes the app's version.
    this.cartService.cartChanges.pipe(tap(() => this.cartService.setCartVersion(this.env.version))),
    NEVER_EQUAL,
  );
  /** Undefined until the cart's lines are loaded. */
  private readonly items = toSignal(this.cartService.cartItemsChanges);
  private readonly warehouseChange = toSignal(this.cartService.cartWarehouseChanged, NEVER_EQUAL);
  private readonly settings = inject(QOVConfig).storeSettings;

  /** Whether the cart is empty only because its first products are still on their way. */
  private readonly isBeingFilled = computed(() => !this.items()?.length && this.cartService.isBuying());
  /** A cart that has loaded once stays visible when a reload fails. */
  protected readonly connError = computed(() =>
    this.items() ? this.isBeingFilled() && this.cartService.isPurchaseFailing() : this.hasFailed(),
  );
  protected readonly loadingPageResources = computed(
    () => !this.connError() && (!this.items() || this.isBeingFilled()),
  );
  protected readonly cartItems = computed(() => [...(this.items() ?? [])].sort(inDisplayOrder));
  /** The ids of the products whose cards are drawn so far. */
  protected readonly drawn = drawnLines(this.rows);
  protected readonly title = this.ask(() => {
    const quantity = this.cartService.getUnitCount();
    return quantity ? `Meu Carrinho (${quantity} ${quantity === 1 ? 'item' : 'itens'})` : 'Meu Carrinho';
  });
  protected readonly isValidCart = this.ask(() => this.cartService.isValidCart());
  protected readonly brokenLimit = this.ask(() => this.cartService.getMaxOrMin());
  protected readonly minPrice = this.ask(() => this.cartService.getMinPriceValue());
  protected readonly maxPrice = this.ask(() => this.cartService.getMaxPriceValue() || null);
  /** The ids of products that break a stock or sale limit. */
  protected readonly problematicItens = this.ask(() => {
    const problem = this.cartService.cartHasProblem();
    return new Set(Array.isArray(problem) ? problem : []);
  });
  /** The id of the product whose line shakes. */
  protected readonly shaken = signal<string | undefined>(undefined);

  protected readonly savingsAndDiscounts = computed(
    () => Number(this.cart()?.savings ?? 0) - Number(this.cart()?.discount ?? 0),
  );
  protected readonly subtotal = computed(() => Number(this.cart()?.subtotal) || null);
  /** The subtotal less discounts, such as that of a voucher; 0 if there are none. */
  protected readonly discountedTotal = computed(() => {
    const discount = Number(this.cart()?.discount ?? 0);
    return discount && (this.subtotal() ?? 0) + discount;
  });
  protected readonly legalDisclaimer = computed(() => this.settings()?.legal_disclaimer);
  protected readonly quantityWarning = computed(
    () =>
      this.settings()?.inventory_disclaimer ||
      'Um ou mais itens no seu carrinho não estão disponíveis ou estão acima da quantidade máxima',
  );

  /** The voucher code that is being sent, '' while the voucher is being removed, otherwise undefined. */
  private readonly newVoucher = signal<string | undefined>(undefined);
  protected readonly loadingVoucher = computed(() => this.newVoucher() !== undefined);
  protected readonly voucherOnCart = computed(() => this.newVoucher() ?? this.cart()?.voucher_code);

  /** The notice about a merge with an earlier cart. It stays until the customer leaves the page. */
  protected readonly merge = signal<{ refused: string[] } | undefined>(undefined);

  constructor() {
    effect(() => {
      const products = new Set(this.cartItems().map(({ product }) => product?.id));
      untracked(() => this.handFocusOn(({ id }) => products.has(id)));
    });
    const visits = pageVisits();
    const isAppStart = !this.router.navigated;
    effect(() => {
      const isFirstVisit = visits() === 1;
      // The app reads the cart when it starts.
      const isBeingRead = isFirstVisit && isAppStart;
      untracked(() => {
        this.cartService.setCheckoutStep('initial');
        if (isBeingRead) this.reading = this.waitForCart();
        else this.load();
      });
    });
    let shownVisit: number | undefined;
    effect(() => {
      const visit = visits();
      if (visit === shownVisit || this.loadingPageResources() || this.connError()) return;
      shownVisit = visit;
      // Only when the cart opens: the customer knows why it becomes empty later.
      untracked(() => this.cartService.showUnseenOrders());
    });
    // A change made on the previous page may be saved only after this page has opened: the sums are then outdated.
    effect(() => {
      this.items();
      untracked(() => {
        this.cartService.renewSums();
        this.merge.update((shown) => this.cartService.takeMergeNews() ?? shown);
      });
    });
  }

  /** A signal with the result of a call to the cart service, which is repeated after every change of the cart. */
  private ask<T>(question: () => T) {
    return computed(() => {
      this.cart();
      this.items();
      this.warehouseChange();
      this.settings();
      return question();
    });
  }

  /**
   * When the focused line is about to be removed, moves the focus to the next line, else to the one before, else to
   * the message that the cart is empty.
   */
  private handFocusOn(stays: (row: HTMLElement) => boolean): void {
    const rows = this.rows().map(({ nativeElement }) => nativeElement);
    const at = rows.findIndex((row) => row.contains(document.activeElement));
    if (at < 0 || stays(rows[at]!)) return;
    const neighbour = rows.slice(at).find(stays) ?? rows.slice(0, at).filter(stays).at(-1);
    if (neighbour) neighbour.focus();
    else afterNextRender(() => this.emptyMessage()?.nativeElement.focus(), { injector: this.injector });
  }

  ionViewDidLeave(): void {
    this.merge.set(undefined);
  }

  protected load(): void {
    askAgainNow();
    this.hasFailed.set(false);
    this.reading.unsubscribe();
    if (!this.cart()) {
      this.reading = this.waitForCart();
      return;
    }
    this.reading = this.cartService
      .updateCartFromDatabase()
      .pipe(untilAnswered(() => this.items() !== undefined))
      .subscribe({ error: () => this.hasFailed.set(true) });
  }

  /** Waits for the lines that the app reads when it starts. If that takes too long, an error message shows. */
  private waitForCart(): Subscription {
    const { cartItemsChanges } = this.cartService;
    const isLate = timer(CART_TIMEOUT_MS).pipe(
      map(() => true),
      takeUntil(cartItemsChanges),
    );
    const isHere = cartItemsChanges.pipe(
      first(),
      map(() => false),
    );
    return merge(isLate, isHere).subscribe((isMissing) => this.hasFailed.set(isMissing));
  }

  protected async onProceedToCheckout(): Promise<void> {
    this.loadingProceedToCheckout.set(true);
    try {
      // The order must hold the amounts shown here. `askAgainNow` repeats a failed purchase that waits for its next try.
      askAgainNow();
      const areMade = await firstValueFrom(this.cartService.settleAmounts().pipe(timeout(SETTLE_TIMEOUT_MS)));
      if (!areMade || !this.isHere() || this.cartService.isEmptyCart()) return;
      const problem = this.cartItems().find(
        ({ product }) => product && this.problematicItens().has(product.id),
      );
      if (problem) return void this.pointAt(problem.product!.id);
      if (this.opener.asksForMissingOption(this.cartItems())) return;
      void this.haptics.impact();
      const { route, options } = await firstValueFrom(this.cartService.getCheckoutNextStepRoute());
      this.reportCheckout();
      // If the page can not be opened, `ScreenLoader` says so and offers another try.
      await this.router.navigate(['/', ...route], options).catch(() => false);
    } catch (failure) {
      if (this.isHere())
        await this.showErrorMessage(failure instanceof TimeoutError ? STILL_CHANGING : undefined);
    } finally {
      this.loadingProceedToCheckout.set(false);
    }
  }

  private async pointAt(productId: string): Promise<void> {
    const row = this.rows().find(({ nativeElement }) => nativeElement.id === productId)!.nativeElement;
    const scroller = await this.content().getScrollElement();
    const way = row.getBoundingClientRect().top - scroller.getBoundingClientRect().top;
    await this.content().scrollToPoint(0, scroller.scrollTop + way, SCROLL_MS);
    // Lines get their real height only while they scroll into view, so the line may be elsewhere by now. The focus
    // lets screen readers continue there.
    row.scrollIntoView();
    row.focus({ preventScroll: true });
    void this.haptics.notify('warning');
    this.shaken.set(productId);
    setTimeout(() => this.shaken.set(undefined), SHAKE_MS);
  }

  private reportCheckout(): void {
    const cart = this.cart()!;
    const items = this.cartItems();
    this.analytics.pixelEvent('InitiateCheckout', {
      currency: 'BRL',
      value: cart.total,
      num_items: items.length,
      content_ids: items.map(({ sku }) => sku),
    });
    this.analytics.firebaseCheckout('begin_checkout', cart);
  }

  protected async AddVoucher(): Promise<void> {
    const code = await askVoucher(this.dialogs);
    if (code) await this.applyVoucher(code);
  }

  protected async removeVoucher(): Promise<void> {
    await this.applyVoucher('');
  }

  private async applyVoucher(code: string): Promise<void> {
    this.newVoucher.set(code);
    try {
      await firstValueFrom(this.cartService.applyVoucher(code));
    } catch (failure) {
      this.analytics.reportException(failure, 'CartPage');
      const reason = whyFailed(failure).details[0];
      const isApplied = () => (this.cart()!.voucher_code ?? '') === code;
      if (!(failure instanceof AlreadyOrdered) && !(await this.wasMade(failure, isApplied)))
        await this.showErrorMessage(REFUSALS.get(reason ?? '') ?? reason);
    }
    this.newVoucher.set(undefined);
  }

  /** After a lost answer, reads the cart again to see whether the server made the change. */
  private async wasMade(failure: unknown, isInCart: () => boolean): Promise<boolean> {
    if (!whyFailed(failure).leavesDoubt) return false;
    try {
      await firstValueFrom(this.cartService.updateCartFromDatabase());
      return isInCart();
    } catch {
      return false;
    }
  }

  protected async clearCart(): Promise<void> {
    if (await this.dialogs.ask('Atenção', CLEANING_WARNING)) {
      try {
        await this.dialogs.during('Processando', () => this.cartService.cleanCart());
      } catch (failure) {
        if (!(await this.wasMade(failure, () => this.cartService.isEmptyCart())))
          await this.showErrorMessage();
      }
    }
    await this.clearRow()?.close();
  }

  private async showErrorMessage(
    message = 'Ocorreu um erro, por favor tente novamente mais tarde',
  ): Promise<void> {
    await this.dialogs.tell('Ops.', message, 'Ok');
  }
}

/** Products in the order in which they were added, then the discounts. */
const inDisplayOrder = (one: CartItemModel, other: CartItemModel): number =>
  Number(!one.product) - Number(!other.product) || Number(one.id) - Number(other.id);
