import { DecimalPipe } from '@angular/common';
import { Component, computed, inject, input, linkedSignal, signal, type OnInit } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonChip } from '@ionic/angular/ion-chip';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { NavController } from '@ionic/angular/nav-controller';
import { QOVConfig } from '@qov/core/services';
import { ShoppingCartService, WarehouseService, type WarehouseModel } from '@qov/plugins/store';
import { locateOutline, rocketOutline, storefrontOutline } from 'ionicons/icons';
import { firstValueFrom, map, of, timeout } from 'rxjs';
import { LoadingPageComponent } from '../../../components/loading-page/loading-page.component';
import { WidgetConnectionErrorComponent } from '../../../components/widget-connection-error/widget-connection-error.component';
import { WholeNumbersComponent } from '../../../components/whole-numbers/whole-numbers.component';
import { CloseButtonComponent, Dialogs, Failures, presence } from '../../../kit';
import { confirmStoreChange } from './confirm-store-change';
import { pickLocation, type Place } from './location-picker.component';

/** The options of the store chooser. */
export interface StoreChoice {
  /** The caller gets the chosen store, and the cart stays as it is. */
  noSave?: boolean;
  /** The customer has no store yet, so no change has to be confirmed. */
  firstPick?: boolean;
  /** The customer can't close the chooser without a choice, unless there is nothing to choose from. */
  preventClose?: boolean;
  onlyDeliveries?: boolean;
  /** The postal code to search from, in place of the customer's own. */
  originZip?: string;
}

/** Lets the customer choose a store. Resolves when the chooser closes: with `noSave` to the chosen store. */
export const chooseStore = (dialogs: Dialogs, options: StoreChoice = {}, isWanted?: () => boolean) =>
  dialogs.open<WarehouseModel>(SelectWarehousePage, {
    name: 'Escolha a loja',
    inputs: { ...options },
    isDismissible: !options.preventClose,
    isWanted,
  });

const WAYS = [
  { type: 'delivery', label: 'Entrega', icon: rocketOutline },
  { type: 'pickup', label: 'Retirada', icon: storefrontOutline },
];

/** The time to wait for the customer's postal code. It may depend on the cart, which comes late on a bad network. */
const ZIP_TIMEOUT_MS = 5000;

/** The stores that serve the customer, nearest first, to choose one from. */
@Component({
  selector: 'market-select-warehouse',
  imports: [
    CloseButtonComponent,
    DecimalPipe,
    IonButton,
    IonChip,
    IonContent,
    IonFooter,
    IonHeader,
    IonIcon,
    IonLabel,
    IonRadio,
    IonRadioGroup,
    IonToolbar,
    LoadingPageComponent,
    WholeNumbersComponent,
    WidgetConnectionErrorComponent,
  ],
  templateUrl: './select-warehouse.page.html',
  styleUrl: './select-warehouse.page.css',
})
export class SelectWarehousePage implements OnInit {
  private readonly cart = inject(ShoppingCartService);
  private readonly stores = inject(WarehouseService);
  private readonly config = inject(QOVConfig);
  private readonly dialogs = inject(Dialogs);
  private readonly failures = inject(Failures);
  private readonly navigation = inject(NavController);
  /** Null when a route shows the page. */
  private readonly overlay = inject(IonModalToken, { optional: true });
  private readonly isHere = presence();

  readonly noSave = input(false);
  readonly firstPick = input(false);
  readonly preventClose = input(false);
  readonly onlyDeliveries = input(false);
  readonly originZip = input<string>();

  private readonly cartStore = signal<WarehouseModel | null | undefined>(undefined);
  protected readonly icons = { locateOutline };
  protected readonly ways = WAYS;

  /** The place to search from. An empty one finds every store. */
  private readonly place = signal<Partial<Place> | undefined>(undefined);

  protected readonly list = rxResource({
    params: () => this.place(),
    stream: ({ params: { location, type } }) =>
      this.stores
        .loadWarehouse(location, type)
        .pipe(
          map((found) => found.filter((entry) => !this.onlyDeliveries() || entry.type.includes('delivery'))),
        ),
  });
  private readonly listed = computed(() => (this.list.hasValue() ? this.list.value() : []));

  /** The id of the chosen store. A new list begins with the cart's store, if it contains that. */
  protected readonly warehouse = linkedSignal(
    () => this.listed().find((entry) => entry.warehouse.id === this.cartStore()?.id)?.warehouse.id,
  );
  /** Whether the customer can leave without a choice. With no store to choose, they would be locked in. */
  protected readonly isClosable = computed(
    () => !this.preventClose() || (this.list.hasValue() ? !this.listed().length : Boolean(this.list.error())),
  );

  ngOnInit(): void {
    void this.start();
  }

  protected async start(): Promise<void> {
    const origin = this.stores.getOriginZip().pipe(timeout({ first: ZIP_TIMEOUT_MS, with: () => of(null) }));
    const location = this.originZip() ?? (await firstValueFrom(origin));
    this.cartStore.set(this.cart.getWarehouse());
    this.place.set(location ? { location, type: 'zip' } : {});
    if (!location && this.firstPick()) await this.searchPlace();
  }

  protected async searchPlace(): Promise<void> {
    const place = await pickLocation(this.dialogs);
    if (place) this.place.set(place);
  }

  protected async choose(): Promise<void> {
    const chosen = this.listed().find((entry) => entry.warehouse.id === this.warehouse())?.warehouse;
    if (!chosen) return;
    // The prices in a filled cart are those of the guessed store, so the customer has to confirm the change.
    const isFirst = this.firstPick() || (this.cart.isStoreGuessed() && this.cart.isEmptyCart());
    const isChange = !isFirst && chosen.id !== this.cartStore()?.id;
    if (!isChange || (await confirmStoreChange(this.dialogs, this.config))) await this.take(chosen);
    else this.warehouse.set(undefined);
  }

  private async take(chosen: WarehouseModel): Promise<void> {
    if (this.noSave() || (await this.save(chosen))) await this.leave(this.noSave() ? chosen : undefined);
  }

  private async save(chosen: WarehouseModel): Promise<boolean> {
    try {
      await this.dialogs.during('Selecionando a Loja...', () => this.cart.setWarehouse(chosen));
      return true;
    } catch {
      await this.failures.tellNoConnection();
      return false;
    }
  }

  protected async leave(chosen?: WarehouseModel): Promise<void> {
    if (this.overlay) await this.overlay.dismiss(chosen);
    else if (this.isHere()) await this.navigation.navigateRoot('/');
  }
}
