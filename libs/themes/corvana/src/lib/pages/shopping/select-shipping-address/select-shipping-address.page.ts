import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { rxResource, toSignal } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { IonSegment } from '@ionic/angular/ion-segment';
import { IonSegmentButton } from '@ionic/angular/ion-segment-button';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { NavController } from '@ionic/angular/nav-controller';
import type { AddressModel } from '@qov/core/data';
import { AnalyticsService, AuthUserService, QOVConfig } from '@qov/core/services';
import { ShoppingCartService, type ShippingType, type WarehouseModel } from '@qov/plugins/store';
import { distinctUntilChanged, firstValueFrom } from 'rxjs';
import { askPostcode } from '../../../components/widget-check-postcode/widget-check-postcode.component';
import { WholeNumbersComponent } from '../../../components/whole-numbers/whole-numbers.component';
import {
  CloseButtonComponent,
  Dialogs,
  EmptyComponent,
  Failures,
  innerPath,
  LoadedComponent,
  presence,
  SessionEnd,
} from '../../../kit';
import { addAddress } from '../../address-form/address-form.page';
import { confirmStoreChange } from '../select-warehouse/confirm-store-change';
import { chooseStore } from '../select-warehouse/select-warehouse.page';
import { ShippingPlaces, type Reach } from './shipping-places.service';

/** The options of the address chooser. */
export interface AddressChoice {
  /** Delivery or pickup, if the chooser is to offer only one of them. */
  onlyTab?: ShippingType;
  /** New addresses need a postal code to which a store delivers. */
  limitPostalCode?: boolean;
  /** A tap outside does not close the chooser, for an opener that leads to another page when it closes. */
  filterWarehouse?: boolean;
}

interface Result {
  warehouse: WarehouseModel;
}

/**
 * Lets the customer choose the address of the order, and saves it in the cart. Resolves to the store that serves the
 * address, or to undefined when they back out.
 */
export async function chooseAddress(
  dialogs: Dialogs,
  { onlyTab, limitPostalCode, filterWarehouse }: AddressChoice = {},
): Promise<WarehouseModel | undefined> {
  const result = await dialogs.open<Result>(SelectShippingAddressPage, {
    name: 'Seleção de endereço',
    inputs: { onlyTab, limitPostalCode },
    cssClass: filterWarehouse ? 'no-outside-tap' : undefined,
  });
  return result?.warehouse;
}

/** An entry of the list: one of the customer's addresses or, for pickup, a store. */
interface Option {
  id: string;
  name?: string | null;
  lines: (string | null | undefined)[];
  /** The reason why the option may not suit, shown with it. */
  problem?: string | false | null;
  isImpossible?: boolean;
}

const OTHER_STORE = 'Endereço não atendido pela loja selecionada.';
const NO_DELIVERY = 'Nenhum método de entrega disponível para esse endereço';
const NEW_STORE = 'Esse endereço não é atendido pela loja que você escolheu. Por favor escolha uma loja nova';

/** Lets the customer choose one of their addresses for delivery, or a store for pickup. */
@Component({
  selector: 'market-select-shipping-address',
  imports: [
    CloseButtonComponent,
    EmptyComponent,
    IonButton,
    IonContent,
    IonFooter,
    IonHeader,
    IonLabel,
    IonRadio,
    IonRadioGroup,
    IonSegment,
    IonSegmentButton,
    IonSpinner,
    IonToolbar,
    LoadedComponent,
    NgTemplateOutlet,
    WholeNumbersComponent,
  ],
  templateUrl: './select-shipping-address.page.html',
  styleUrl: './select-shipping-address.page.css',
})
export class SelectShippingAddressPage {
  private readonly places = inject(ShippingPlaces);
  private readonly cart = inject(ShoppingCartService);
  private readonly config = inject(QOVConfig);
  private readonly analytics = inject(AnalyticsService);
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(NavController);
  private readonly failures = inject(Failures);
  protected readonly sessionEnd = inject(SessionEnd);
  /** Null when a route shows the page. */
  private readonly overlay = inject(IonModalToken, { optional: true });
  private readonly isHere = presence();

  readonly onlyTab = input<ShippingType>();
  readonly limitPostalCode = input(false);
  /** Query parameter: the URL of the page to open after the choice. */
  readonly redirect = input<string>();

  /**
   * Null for visitors, who have nothing to choose from, and while a customer's record fails to load. Once loaded, it
   * changes only with the customer.
   */
  protected readonly user = toSignal(
    inject(AuthUserService).userChanges.pipe(
      distinctUntilChanged((shown, user) => Boolean(shown) && (!user || user.id === shown!.id)),
    ),
  );
  protected readonly reach = rxResource({
    params: () => this.user() ?? undefined,
    stream: ({ params: user }) => this.places.findReach(user),
  });
  protected readonly own = rxResource({
    params: () => this.user() ?? undefined,
    stream: ({ params: user }) => this.places.findAddresses(user),
  });
  /** The addresses added on this page, newest first. */
  private readonly added = linkedSignal<unknown, AddressModel[]>({
    source: this.user,
    computation: () => [],
  });
  private readonly addresses = computed(() => {
    const known = this.own.hasValue() ? this.own.value().addresses : [];
    // After a reload, the server's list contains the added addresses too.
    return [...this.added(), ...known.filter(({ id }) => !this.added().some((address) => address.id === id))];
  });

  /** Kept apart from the cart's way of shipping, which is worked out again at each change of the cart. */
  protected readonly pickedTab = signal<ShippingType | undefined>(undefined);
  protected readonly tab = computed<ShippingType>(() => {
    const isPickup = this.reach.hasValue() && this.cart.getShippingMethodType() === 'pickup';
    return this.onlyTab() ?? this.pickedTab() ?? (isPickup ? 'pickup' : 'delivery');
  });
  protected readonly heading = computed(() =>
    this.tab() === 'pickup' ? 'Escolha a melhor loja pra você' : 'Selecione um endereço para entrega',
  );
  protected readonly options = computed(() => {
    if (!this.reach.hasValue()) return [];
    const reach = this.reach.value();
    return this.tab() === 'pickup' ? storeOptions(reach) : addressOptions(this.addresses(), reach);
  });
  /** The id of the chosen place. Each tab begins with the likeliest one. */
  protected readonly chosen = linkedSignal({
    source: () => ({ tab: this.tab(), likely: this.findLikely() }),
    computation: ({ likely }) => likely,
  });
  protected readonly isSending = signal(false);

  private findLikely(): string | undefined {
    if (!this.reach.hasValue()) return undefined;
    const reach = this.reach.value();
    if (this.tab() === 'pickup') return reach.stores.find(({ id }) => id === reach.store?.id)?.id;
    if (!this.own.hasValue()) return undefined;
    const { addresses, likely } = this.own.value();
    return [reach.address, ...likely]
      .flatMap((place) => addresses.find(({ id }) => id === place?.id) ?? [])
      .find((address) => reach.holds(address) && reach.isServed(address))?.id;
  }

  protected async addAddress(): Promise<void> {
    const postalCode = this.limitPostalCode() ? await askPostcode(this.dialogs) : undefined;
    if (this.limitPostalCode() && !postalCode) return;
    const address = await addAddress(this.dialogs, postalCode);
    if (address) this.added.update((others) => [address, ...others]);
  }

  protected async choose(): Promise<void> {
    if (this.isSending()) return;
    this.isSending.set(true);
    if (this.tab() === 'pickup') await this.pickUp();
    else await this.take(this.addresses().find(({ id }) => id === this.chosen())!);
    this.isSending.set(false);
  }

  private async pickUp(): Promise<void> {
    const { stores, store } = this.reach.value()!;
    const chosen = stores.find(({ id }) => id === this.chosen())!;
    if (chosen.id === store?.id || (await confirmStoreChange(this.dialogs, this.config)))
      await this.take(chosen.address!, chosen);
    else this.chosen.set(undefined);
  }

  /**
   * Saves the address with the store that serves it: the given one, the one that `storeFor` finds, or one that the
   * customer then chooses.
   */
  private async take(address: AddressModel, from?: WarehouseModel): Promise<void> {
    let store = from;
    try {
      await this.dialogs.during('Alterando endereço...', async () => {
        store ??= await this.places.storeFor(address, this.reach.value()!);
        if (store) await this.save(address, store);
      });
    } catch (failure) {
      this.analytics.reportException(failure, 'SelectShippingAddressPage');
      return this.failures.tell(failure);
    }
    if (!this.isHere()) return;
    if (store) await this.leave({ warehouse: store });
    else await this.chooseStoreFor(address);
  }

  private async save(address: AddressModel, store: WarehouseModel): Promise<void> {
    this.cart.setPreSelectedShippingMethodType(this.tab());
    await firstValueFrom(this.cart.setShippingAddressAndWarehouse(address, store));
  }

  private async chooseStoreFor(address: AddressModel): Promise<void> {
    const { new_warehouse_msg } = await this.config.getCoreConfig('store_manager_config');
    const isReady = await this.dialogs.ask('Atenção', new_warehouse_msg || NEW_STORE, {
      yes: 'Continuar',
      no: 'Cancelar',
    });
    const search = { noSave: true, onlyDeliveries: true, originZip: address.postal_code };
    const store = isReady ? await chooseStore(this.dialogs, search) : undefined;
    if (store) await this.take(address, store);
    else this.chosen.set(undefined);
  }

  protected async leave(result?: Result): Promise<void> {
    if (this.overlay) {
      await this.overlay.dismiss(result);
      return;
    }
    const next = result && innerPath(this.redirect());
    if (next) await this.navigation.navigateForward(next);
    else if (!(await this.navigation.pop())) await this.navigation.navigateRoot('/');
  }
}

const storeOptions = ({ stores, store }: Reach): Option[] =>
  stores.map(({ id, address }) => ({
    id,
    name: address?.nickname,
    lines: [address?.label_line_one, address?.label_line_two, address?.label_line_three],
    problem: store && store.id !== id && OTHER_STORE,
  }));

function addressOptions(addresses: AddressModel[], reach: Reach): Option[] {
  const options = addresses.map((address) => {
    const isImpossible = !reach.holds(address);
    return {
      id: address.id,
      name: address.nickname,
      lines: [
        `${address.street_address_1}, ${address.number}`,
        address.street_address_2,
        address.label_line_three,
      ],
      problem: isImpossible ? NO_DELIVERY : !reach.isServed(address) && OTHER_STORE,
      isImpossible,
    };
  });
  return [
    ...options.filter(({ isImpossible }) => !isImpossible),
    ...options.filter(({ isImpossible }) => isImpossible),
  ];
}
