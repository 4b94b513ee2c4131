import { CurrencyPipe, NgTemplateOutlet } from '@angular/common';
import { Component, computed, effect, inject, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { IonSegment } from '@ionic/angular/ion-segment';
import { IonSegmentButton } from '@ionic/angular/ion-segment-button';
import { AnalyticsService, BrevaneDataStore, QOVConfig } from '@qov/core/services';
import {
  CheckoutService,
  ShippingMethodModel,
  ShoppingCartService,
  type AvailableShippingMethod,
  type CartModel,
  type ShippingMethodType,
} from '@qov/plugins/store';
import { first, NEVER, switchMap, type Observable } from 'rxjs';
import { WholeNumbersComponent } from '../../../components/whole-numbers/whole-numbers.component';
import { Dialogs, LoadedComponent } from '../../../kit';
import {
  chooseAddress,
  type AddressChoice,
} from '../../shopping/select-shipping-address/select-shipping-address.page';
import { SlotReader } from '../booking/slot-reader.service';
import { CheckoutCart } from '../checkout-cart.service';
import { CheckoutStep, openStep } from '../checkout-step';
import { ReadAhead } from '../read-ahead';
import { StepFooterComponent } from '../step-footer.component';
import { StepHeaderComponent } from '../step-header.component';
import { limitsInWords } from './shipping-limits';

/** Lets the customer change the shipping method. Resolves to the cart with it, or to undefined when they back out. */
export const changeShipping = (dialogs: Dialogs) =>
  openStep(dialogs, SelectShippingPage, 'Método de entrega');

/** The texts that differ between delivery and pickup. */
const TABS = {
  delivery: {
    heading: 'Endereço para a entrega',
    change: 'Trocar endereço',
    impossible: 'Método de entrega não é possível',
    none: 'Nenhum método de entrega disponível, por favor escolha uma retirada',
  },
  pickup: {
    heading: 'Endereço para retirada',
    change: 'Trocar loja',
    impossible: 'Método de retirada não é possível',
    none: 'Nenhum método de retirada disponível, por favor escolha uma entrega',
  },
};

/** The first step of the checkout: delivery or pickup, and the address for it. */
@Component({
  selector: 'qov-select-shipping',
  imports: [
    CurrencyPipe,
    IonButton,
    IonContent,
    IonLabel,
    IonRadio,
    IonRadioGroup,
    IonSegment,
    IonSegmentButton,
    LoadedComponent,
    NgTemplateOutlet,
    StepFooterComponent,
    StepHeaderComponent,
    WholeNumbersComponent,
  ],
  templateUrl: './select-shipping.page.html',
  styleUrl: './select-shipping.page.css',
})
export class SelectShippingPage {
  private readonly cartService = inject(ShoppingCartService);
  private readonly checkoutCart = inject(CheckoutCart);
  private readonly checkout = inject(CheckoutService);
  private readonly store = inject(BrevaneDataStore);
  private readonly config = inject(QOVConfig);
  private readonly analytics = inject(AnalyticsService);
  private readonly dialogs = inject(Dialogs);
  private readonly slots = inject(SlotReader);
  private readonly step = new CheckoutStep('select-shipping', 'SelectShippingPage');
  private readonly records = new ReadAhead((id) =>
    this.store.findRecord(ShippingMethodModel, id, { include: '' }),
  );

  /** The server's answer: the methods for this cart, and the one that it has so far. */
  protected readonly offer = this.step.load(() =>
    this.checkoutCart.filled().pipe(
      // The methods depend on the shipping address, so a cart without one gets it first.
      switchMap(async (cart) => cart.shipping_address || this.chooseAddress({ filterWarehouse: true })),
      switchMap((isHere) => (isHere ? this.cartService.getAvailableShippingMethods() : NEVER)),
    ),
  );
  // After every change the stream emits the same record again, which a signal would take for unchanged.
  protected readonly cart = toSignal(this.cartService.cartChanges, { equal: () => false });
  private readonly settings = inject(QOVConfig).storeSettings;

  /** The tab that the customer has opened and, unless they have just done so, the id of the method. */
  private readonly picked = this.step.pick<{ tab?: ShippingMethodType; id?: string }>(
    ({ shipping_method }) => shipping_method && { id: shipping_method.id },
  );
  protected readonly tab = computed<ShippingMethodType>(() => {
    this.offer.hasValue();
    return (
      this.picked()?.tab ?? (this.cartService.getShippingMethodType() === 'pickup' ? 'pickup' : 'delivery')
    );
  });
  protected readonly words = computed(() => {
    const { no_delivery_msg, no_pickup_msg } = this.settings() ?? {};
    const tab = TABS[this.tab()];
    return { ...tab, none: (this.tab() === 'pickup' ? no_pickup_msg : no_delivery_msg) || tab.none };
  });
  /** The address for delivery or pickup. */
  protected readonly address = computed(() =>
    this.tab() === 'pickup' ? this.cart()?.warehouse?.address : this.cart()?.delivery_address,
  );

  private readonly all = computed(() =>
    this.offer.hasValue() ? (this.offer.value().available_shipping_methods ?? []) : [],
  );
  protected readonly methods = computed(() => {
    const ofTab =
      this.tab() === 'pickup'
        ? this.checkout.getPickupShippingMethods(this.all())
        : this.checkout.getDeliveryShippingMethods(this.all());
    return ofTab.map(asOption);
  });
  private readonly former = computed(() =>
    this.offer.hasValue() ? this.offer.value().shipping_method : null,
  );
  /** The name of the cart's method when the shop no longer offers it. Without an address, it offers none yet. */
  protected readonly lost = computed(() => {
    const former = this.address() && this.former();
    return former && !this.all().some(({ id }) => String(id) === former.id) ? former.name : undefined;
  });
  protected readonly chosen = computed(() => {
    const id = (this.picked() ?? this.former())?.id;
    return this.address()
      ? this.methods().find((method) => method.id === id && !method.problem)?.id
      : undefined;
  });

  constructor() {
    // Reads ahead the data for "Continuar" and the next step. Each answer is used once, so every new offer reads
    // again.
    effect(() => {
      const id = this.all().length && this.chosen();
      if (!id) return;
      untracked(() => {
        this.records.begin(id);
        this.slots.ofMethod.begin(id);
      });
    });
  }

  protected showTab(tab: unknown): void {
    this.picked.set({ tab: tab === 'pickup' ? 'pickup' : 'delivery' });
  }

  protected pick(id: string): void {
    this.picked.set({ tab: this.tab(), id });
  }

  protected async changeAddress(): Promise<void> {
    if (await this.chooseAddress({ onlyTab: this.tab() })) this.offer.reload();
  }

  /**
   * Lets the customer choose an address. Resolves to false if they are led back to the cart: they have chosen none
   * though the cart needs one, or another store serves it, with other prices.
   */
  private async chooseAddress(choice: AddressChoice): Promise<boolean> {
    const { block_post_code } = await this.config.getCoreConfig('store_manager_config');
    const before = this.cartService.getCartWarehouseId();
    const store = await chooseAddress(this.dialogs, { ...choice, limitPostalCode: Boolean(block_post_code) });
    // If the chooser has closed because another page opens, the customer may come back from there to this one.
    const hasBackedOut = !store && this.step.isCurrent() && !this.dialogs.isClosingAll;
    if (hasBackedOut && choice.filterWarehouse) {
      await this.step.giveUp();
      return false;
    }
    if (!store || store.id === before) return true;
    await this.checkoutCart.leaveFor('/home/cart');
    return false;
  }

  protected async save(): Promise<void> {
    const isSaved = await this.step.save(
      'Salvando método de envio',
      () =>
        this.records.get(this.chosen()!).pipe(
          first(),
          switchMap((method) => this.put(method)),
        ),
      (cart) => this.track(cart),
    );
    // The chosen method may no longer be possible.
    if (!isSaved) this.offer.reload();
  }

  private put(method: ShippingMethodModel): Observable<CartModel> {
    const counter = method.method_type === 'pickup' ? this.cart()!.warehouse?.address : undefined;
    return this.cartService.setShippingMethod(method, {}, counter ?? undefined);
  }

  private track(cart: CartModel): void {
    const { name } = cart.shipping_method!;
    this.analytics.pixelEvent('AddShippingInfo', { shipping_method: name }, 'trackCustom');
    this.analytics.firebaseCheckout('add_shipping_info', cart);
  }
}

const asOption = ({ id, name, description, price, disable_reasons: reasons }: AvailableShippingMethod) => ({
  id: String(id),
  name,
  description,
  price: Number(price),
  problem: reasons && limitsInWords(reasons),
});
