/*
 * Shows one product in a modal, lets the customer pick an option or write a note for its cart
 * line, and guards how the page closes. ngOnInit starts the load and `show` stores the answer in
 * `product`, from which price, facts and options are computed. The cart is the other source: its
 * changes feed `cartItem`, and `choice` follows from that line's note. A tap beside the window,
 * Escape and, with nothing over the page, the back button go through `closeBack`, which refuses
 * while a cart line lacks a required option.
 */
import { CurrencyPipe } from '@angular/common';
import {
  Component,
  computed,
  DestroyRef,
  inject,
  input,
  linkedSignal,
  signal,
  viewChild,
  type OnInit,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { ActionSheetController } from '@ionic/angular/action-sheet-controller';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { NavController } from '@ionic/angular/nav-controller';
import { isPricedByKilo } from '@qov/core/data';
import { AnalyticsService, BACK_BUTTON_PRIORITY, BrevaneDataStore, PhoneApp } from '@qov/core/services';
import {
  ProductHelperService,
  ProductModel,
  ShoppingCartService,
  shownPrices,
  StoreHelperService,
} from '@qov/plugins/store';
import { BtnAddToCartA1Component } from '../../../components/btn-add-to-cart-a1/btn-add-to-cart-a1.component';
import { LoadingPageComponent } from '../../../components/loading-page/loading-page.component';
import { PricingA1Component } from '../../../components/pricing-a1/pricing-a1.component';
import { HeartButtonComponent } from '../../../components/product-a1/heart-button.component';
import { keepPricesFresh } from '../../../components/product-listing/keep-prices-fresh';
import { ProductSlideImageFullscreenComponent } from '../../../components/product-slide-image-fullscreen/product-slide-image-fullscreen.component';
import { ProductSlideImageComponent } from '../../../components/product-slide-image/product-slide-image.component';
import { WidgetCartItemNoteComponent } from '../../../components/widget-cart-item-note/widget-cart-item-note.component';
import { WidgetConnectionErrorComponent } from '../../../components/widget-connection-error/widget-connection-error.component';
import { WidgetNetworkComponent } from '../../../components/widget-network/widget-network.component';
import { WidgetProductMoreLikeThisComponent } from '../../../components/widget-product-more-like-this/widget-product-more-like-this.component';
import { CloseButtonComponent, Dialogs } from '../../../kit';

const PRODUCT = {
  fields:
    'name,pricing_list,pricing_sale,exclusive_pricing_sale,is_in_exclusive_promotion,unit_type,variable_weight,' +
    'weight,inventory,is_active,description,average_weight,price,first_image,first_image_alt,highlighted,images,' +
    'options,options.options,id,sku,hide_customer_notes,track_inventory,min_stock,kilogram_price,base_price',
  include: 'images,options,options.options,inventory,inventory.warehouse',
};

/** The value of `choice` when the customer writes a note instead of picking an option. */
const OTHER = 'other';

/** The number of facts that show at first. A button shows the rest. */
const FIRST_FACTS = 7;

/** One product, as the chosen store sells it. Opens as a modal: its route names no product, and leads to "/". */
@Component({
  selector: 'qov-product-details',
  imports: [
    CloseButtonComponent,
    BtnAddToCartA1Component,
    CurrencyPipe,
    HeartButtonComponent,
    IonButton,
    IonContent,
    IonFooter,
    IonHeader,
    IonSelect,
    IonSelectOption,
    IonToolbar,
    LoadingPageComponent,
    PricingA1Component,
    ProductSlideImageComponent,
    WidgetCartItemNoteComponent,
    WidgetConnectionErrorComponent,
    WidgetNetworkComponent,
    WidgetProductMoreLikeThisComponent,
  ],
  templateUrl: './product-details.page.html',
  styleUrl: './product-details.page.css',
})
export class ProductDetailsPage implements OnInit {
  private readonly store = inject(BrevaneDataStore);
  private readonly cart = inject(ShoppingCartService);
  private readonly analytics = inject(AnalyticsService);
  private readonly products = inject(ProductHelperService);
  private readonly helper = inject(StoreHelperService);
  private readonly dialogs = inject(Dialogs);
  private readonly sheets = inject(ActionSheetController);
  private readonly navigation = inject(NavController);
  private readonly destroyRef = inject(DestroyRef);
  /**
   * Null when the page isn't inside a modal, for example when a route opens it.
   */
  private readonly overlay = inject(IonModalToken, { optional: true });

  readonly productId = input<string>();

  protected readonly product = signal<ProductModel | undefined>(undefined);
  protected readonly connError = signal(false);
  private readonly slideIndex = signal(0);

  /** The current price, split into reais and cents, which are printed in different sizes. */
  protected readonly price = computed(() => {
    // Read this only once `product` is set. A missing or zero price is passed on as it is, not as
    // a pair, so test the result before taking its two parts.
    const price = shownPrices(this.product()!).current;
    return price && [this.helper.getWholeUnits(price), this.helper.getPartialUnits(price)];
  });
  protected readonly unit = computed(() => (isPricedByKilo(this.product()) ? '/Kg' : '(unid)'));
  protected readonly isSoldByUnitWeight = computed(
    () => this.product()?.unit_type?.toUpperCase() === 'WEIGHT_BY_UNIT',
  );
  protected readonly unitWeight = computed(() => this.products.getUnitWeight(this.product()!));

  protected readonly showsAllFacts = signal(false);
  protected readonly facts = computed(() => this.product()?.extra_attributes ?? []);
  /**
   * With 10 facts the first 7 show; with 5, slice returns all of them.
   */
  protected readonly visibleFacts = computed(() =>
    this.showsAllFacts() ? this.facts() : this.facts().slice(0, FIRST_FACTS),
  );

  private readonly lines = toSignal(this.cart.cartItemsChanges, { initialValue: [] });
  /** This product's line in the cart, while there is one. */
  protected readonly cartItem = computed(() => {
    const id = this.product()?.id;
    return this.lines().find(({ product }) => product && product.id === id);
  });
  private readonly optionList = viewChild(IonSelect);
  protected readonly options = computed(() => this.product()?.options?.options ?? []);
  protected readonly optionsLabel = computed(() => {
    // Throws without a product or its options, so read the label only when `options` isn't empty.
    const { title, slug, is_required } = this.product()!.options!;
    return (title || slug) + (is_required ? ' (obrigatório)' : '');
  });
  /**
   * The picked option, OTHER or ''. An option stored in the cart line replaces the one picked here, and a new cart
   * line resets the choice.
   */
  protected readonly choice = linkedSignal<{ line?: string; stored?: string }, string>({
    source: () => {
      const line = this.cartItem();
      // The part of the note before the first "|" is taken as the option: "thin|x" gives "thin".
      return { line: line?.id, stored: line?.customer_notes?.split('|')[0] };
    },
    computation: ({ line, stored }, before) => {
      // Picking OTHER saves an empty note, so an empty `stored` on the same line must keep the
      // choice, or the note box would close again. On a new line, or before the first pick, the
      // result is ''.
      if (!stored) return before?.source.line === line ? (before?.value ?? '') : '';
      // With the options "thin" and "thick", a stored "thin" gives "thin", while "very ripe"
      // matches neither and gives OTHER.
      return this.options().some(({ value }) => value === stored) ? stored : OTHER;
    },
  });
  /**
   * Notes are allowed for a product without options whose weight varies, unless customer notes are
   * hidden, and for OTHER. A stored note that matches no option also leads to OTHER, so notes are
   * allowed for it too.
   */
  protected readonly allowCustomerNotes = computed(() => {
    const product = this.product();
    const takesNotes = !this.options().length && product?.variable_weight && !product.hide_customer_notes;
    return takesNotes || this.choice() === OTHER;
  });

  constructor() {
    const backButton = inject(PhoneApp).onBackButton(BACK_BUTTON_PRIORITY.ownWay, () => void this.goBack());
    // Without this, the back button would go on calling goBack after the page is gone.
    this.destroyRef.onDestroy(() => backButton.unsubscribe());
    // By default, Escape and a tap beside the window close the page without a question.
    if (this.overlay)
      this.overlay.canDismiss = async (_result, role) => {
        // For a backdrop dismissal, closeBack takes over: it can ask for a missing option and
        // close the modal itself. That close must come with a role other than "backdrop", or it
        // would be refused here again.
        if (role !== 'backdrop') return true;
        void this.closeBack();
        return false;
      };
    // Gives an empty array until the product has loaded: [[]].flat() is [], while a loaded product
    // becomes an array of one.
    keepPricesFresh(() => [this.product() ?? []].flat());
  }

  ngOnInit(): void {
    const id = this.productId();
    if (id) this.loadData(id);
    else void this.navigation.navigateRoot('/', { replaceUrl: true });
  }

  /**
   * Can run again after a failure, as it first takes back the error. An answer that arrives after
   * the page is destroyed is dropped, so it can't open an alert for a closed page.
   */
  protected loadData(id: string): void {
    this.connError.set(false);
    this.store
      .findRecord(ProductModel, id, PRODUCT)
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe({ next: (product) => this.show(product), error: () => this.connError.set(true) });
  }

  private show(product: ProductModel): void {
    this.product.set(product);
    // Compared with false, so a missing is_active doesn't count as unavailable. The alert isn't
    // awaited: the product is already set, and the event below is sent at once.
    if (product.is_active === false) void this.disabledAlert();
    this.analytics.productEvent('ViewContent', product);
  }

  /** Saves the picked option as the note of the cart line. */
  protected choose(choice: string): void {
    // Kept for the rollback: after a change from "thin" to "thick", a refusal brings back "thin",
    // but if the customer has gone on to "whole", that stays.
    const before = this.choice();
    this.choice.set(choice);
    // Needs a loaded product with a line in the cart; otherwise writeNotes would get undefined.
    const [item, product] = [this.cartItem()!, this.product()!];
    // For OTHER, the note box opens and saves what the customer writes.
    this.cart.writeNotes(item, choice === OTHER ? '' : choice).subscribe({
      next: () => {
        // OTHER names no option of the product, so no event is sent for it.
        if (choice === OTHER) return;
        this.analytics.pixelEvent('CustomizeProduct', {
          content_ids: product.sku,
          content_name: product.name,
          option: choice,
        });
      },
      // The server has refused it, unless the customer has picked another one since.
      error: () => this.choice.update((shown) => (shown === choice ? before : shown)),
    });
  }

  protected updateSlideIndex(index: number): void {
    this.slideIndex.set(index);
  }

  protected async pictureZoom(): Promise<void> {
    const product = this.product()!;
    if (!product.images) return;
    await this.dialogs.open(ProductSlideImageFullscreenComponent, {
      name: `Imagens: ${product.name}`,
      inputs: { product, initIndex: this.slideIndex() },
      cssClass: 'picture-zoom-content',
      isAnimated: false,
    });
  }

  /** Leaves the page, unless the product in the cart still lacks an option that it needs. */
  protected async closeBack(): Promise<void> {
    // OTHER counts as a choice here, even while its note is still empty. Without options, or with
    // optional ones, nothing is missing.
    const isMissingOption = this.options().length && this.product()?.options?.is_required && !this.choice();
    // A product that isn't in the cart may be left without a choice. Returning here keeps the page
    // open.
    if (isMissingOption && this.cartItem()) return this.optionsRequiredAlert();
    // If two overlays close at the same time, the page below stays hidden from screen readers.
    await (await this.sheets.getTop())?.onDidDismiss();
    await this.dialogs.close(this.product() !== undefined);
  }

  /** The back button first closes what lies over the page. */
  private async goBack(): Promise<void> {
    // A true answer ends the back step here, with the page still open.
    if (await this.dialogs.withdraw()) return;
    // While the modal is inert, close() runs directly, without the question about options.
    // Otherwise, and without a modal, closeBack decides.
    if (this.overlay?.inert) await this.dialogs.close();
    else await this.closeBack();
  }

  private async optionsRequiredAlert(): Promise<void> {
    // The option list opens after a truthy answer, so the customer can choose at once.
    // `optionList` is undefined while no select is rendered.
    if (await this.dialogs.tell('Atenção', 'Você precisa escolher uma opção'))
      await this.optionList()?.open();
  }

  private async disabledAlert(): Promise<void> {
    const message = 'Este produto não está disponível para compra no momento.';
    // Goes through closeBack, so a cart line that lacks a required option holds the page open even
    // for an unavailable product.
    if (await this.dialogs.tell('Produto não disponível', message)) await this.closeBack();
  }
}
