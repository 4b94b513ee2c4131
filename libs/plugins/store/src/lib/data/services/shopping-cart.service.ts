/*
 * Puts one cart API together from a set of smaller parts and hands every call on to the part that
 * does the work. A single CurrentCart instance is the shared state: each other part receives it as
 * its first argument, so a change made through one is made on the object the others hold. Field
 * initializers build the parts in order, then publish their streams and bound methods, and only
 * then does the constructor start the search for a cart. No cart logic lives here; behaviour is
 * changed in the parts, and the order of the fields is what this class has to keep.
 */
import { inject, Injectable } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { QOVConfig } from '@qov/core/services';
import { CartCheck } from './cart/cart-check';
import { CartFinder } from './cart/cart-finder';
import { CartLines } from './cart/cart-lines';
import { CartMerge } from './cart/cart-merge';
import { CartOwner } from './cart/cart-owner';
import { CartReader } from './cart/cart-reader';
import { CartStart } from './cart/cart-start';
import { dropToken } from './cart/cart-token';
import { CheckoutChoices } from './cart/checkout-choices';
import { CheckoutSteps } from './cart/checkout-steps';
import { CurrentCart } from './cart/current-cart';
import { LatePurchases } from './cart/late-purchases';
import { OrderFinder } from './cart/order-finder';
import { OrderPlacing } from './cart/order-placing';
import { SlotBooking } from './cart/slot-booking';
import { StoreChoice } from './cart/store-choice';
import { StoreFinder } from './cart/store-finder';

/**
 * The customer's one current cart, as the app speaks to it. The cart lives on the server; screens follow it
 * through the change streams and change it only through these operations, which start when they are called.
 */
@Injectable({ providedIn: 'root' })
export class ShoppingCartService {
  // These parts subscribe to the cart first: counts and chosen store are up to date when others are notified.
  private readonly current = new CurrentCart();
  /**
   * From here on the order of the fields is a dependency order: each part is given only parts
   * created above it. Initializers run from top to bottom, so a part moved above one it takes
   * would receive undefined. Moving parts can also change the order in which they subscribe, and
   * with it who hears of a change first.
   */
  private readonly reader = new CartReader(this.current);
  private readonly lines = new CartLines(this.current, this.reader);
  private readonly latePurchases = new LatePurchases(this.current, this.reader, this.lines);
  private readonly store = new StoreChoice(this.current, this.reader);
  private readonly stores = new StoreFinder(this.current, this.store);
  /**
   * Has to exist before the choices, the steps, the placing and the start, which all take this
   * same instance. A second SlotBooking would give them separate booking objects.
   */
  private readonly booking = new SlotBooking(this.current, this.reader);
  private readonly choices = new CheckoutChoices(this.current, this.reader, this.booking);
  /**
   * Needs nothing but the current cart, yet must stay above the finder, the merge, the steps and
   * the orders, which all receive it.
   */
  private readonly owner = new CartOwner(this.current);
  /**
   * Takes both `store` and `stores`, two different parts with similar names: `stores` is built on
   * top of `store`, and `store` is given no reference back.
   */
  private readonly finder = new CartFinder(this.current, this.reader, this.owner, this.store, this.stores);
  private readonly merge = new CartMerge(this.current, this.reader, this.owner);
  private readonly steps = new CheckoutSteps(this.current, this.owner, this.booking);
  private readonly orders = new OrderFinder(this.current, this.reader, this.owner);
  private readonly placing = new OrderPlacing(this.current, this.reader, this.booking, this.orders);
  /**
   * The `inject` call works here because field initializers run in Angular's injection context;
   * moved into a method called later, it would throw. The setting is requested once, when the
   * service is created, and the result is passed on to the check.
   */
  private readonly check = new CartCheck(
    this.current,
    this.store,
    this.choices,
    inject(QOVConfig).getCoreConfig('store_manager_config'),
  );
  /**
   * Created last among the parts because it takes seven of them, the finder and the merge
   * included. Creating it is separate from running it: `run` is called in the constructor, once
   * the public fields below are set as well.
   */
  private readonly start = new CartStart(
    this.current,
    this.lines,
    this.stores,
    this.booking,
    this.owner,
    this.finder,
    this.merge,
  );

  /**
   * The streams and state in this group are the parts' own objects, taken by reference once. A
   * part that later put a new object in such a field would leave this service, and whoever reads
   * it, with the old one.
   */
  readonly cartChanges = this.current.changes;
  readonly cartItemsChanges = this.current.itemsChanges;
  /** The cart's lines; undefined until they are loaded. */
  readonly cartItems = toSignal(this.cartItemsChanges);
  /**
   * This one comes from `store`, while the next two come from `stores`.
   */
  readonly cartWarehouseChanged = this.store.cartWarehouseChanged;
  readonly needToAskForWarehouse = this.stores.needToAskForWarehouse;
  readonly hasGuessedWarehouse = this.stores.hasGuessedWarehouse;
  readonly lateOrders = this.orders.lateOrders;
  readonly lostCarts = this.orders.lostCarts;

  /**
   * The body runs after all field initializers, so whatever `run` triggers at once finds every
   * part built and `cartItems` already subscribed. As the service is provided in root, this
   * happens once, when something first injects it. The result of `run` isn't waited for, so
   * callers can hold the service before there is a cart; `initializing` tells them.
   */
  constructor() {
    this.start.run();
  }

  /** True until the app, after its start, has found or made a cart. */
  get initializing(): boolean {
    // A getter, because the value changes over time: a readonly field would keep whatever it was
    // when the service was created.
    return this.current.initializing;
  }

  // The cart itself
  readonly getCart = this.current.getCart.bind(this.current);
  /**
   * Binding fixes `this` to the owning part. After `const add = cart.addToCart`, a call to
   * `add(...)` still runs on `lines`, so these members can be passed as callbacks. Arguments and
   * results pass through unchanged. They are instance fields, so they are not found on the class
   * prototype, and a method replaced on a part later is not picked up here.
   */
  readonly setCartVersion = this.current.setCartVersion.bind(this.current);
  readonly wholeCart = this.reader.wholeCart.bind(this.reader);
  readonly renewSums = this.reader.renewSums.bind(this.reader);
  readonly updateCartFromDatabase = this.reader.updateCartFromDatabase.bind(this.reader);
  /**
   * This and the next go through the start, which also holds the lines, stores, booking, owner,
   * finder and merge; `clearCart` further down goes to the current cart alone.
   */
  readonly resetCart = this.start.resetCart.bind(this.start);
  readonly releaseGuestCart = this.start.releaseGuestCart.bind(this.start);
  readonly setCartUser = this.owner.setCartUser.bind(this.owner);
  /**
   * Some members have another name here than in their part: this one is `hasNews` there. Search
   * for both names when tracing a call.
   */
  readonly hasMergeNews = this.merge.hasNews.bind(this.merge);
  readonly takeMergeNews = this.merge.takeNews.bind(this.merge);

  // The lines
  readonly isBuying = this.current.wanted.isBuying;
  /**
   * `asReadonly` gives screens a view of the same signal without `set` or `update`; only code
   * holding the part's own signal can write it.
   */
  readonly isPurchaseFailing = this.latePurchases.isFailing.asReadonly();
  readonly settleAmounts = this.lines.settleAmounts.bind(this.lines);
  readonly addToCart = this.lines.addToCart.bind(this.lines);
  readonly increaseProductQty = this.lines.increaseProductQty.bind(this.lines);
  readonly reduceProductQty = this.lines.reduceProductQty.bind(this.lines);
  readonly removeFromCart = this.lines.removeFromCart.bind(this.lines);
  readonly writeNotes = this.lines.writeNotes.bind(this.lines);
  readonly getUnitCount = this.lines.getUnitCount.bind(this.lines);
  readonly getTotalItemsQty = this.lines.getTotalItemsQty.bind(this.lines);
  readonly isEmptyCart = this.lines.isEmptyCart.bind(this.lines);
  readonly applyVoucher = this.lines.applyVoucher.bind(this.lines);
  readonly cleanCart = this.lines.cleanCart.bind(this.lines);

  // The store and the addresses
  readonly setWarehouse = this.store.setWarehouse.bind(this.store);
  readonly setLocalStorageWarehouseIfHasAnyOnCart = this.store.setLocalStorageWarehouseIfHasAnyOnCart.bind(
    this.store,
  );
  readonly setShippingAddressAndWarehouse = this.store.setShippingAddressAndWarehouse.bind(this.store);
  readonly getWarehouse = this.store.getWarehouse.bind(this.store);
  readonly getWarehouseId = this.store.getWarehouseId.bind(this.store);
  readonly getCartWarehouseId = this.store.getCartWarehouseId.bind(this.store);
  readonly hasWarehouse = this.store.hasWarehouse.bind(this.store);
  /**
   * Whether the store is a guess, and accepting it, belong to `stores`; the members above in this
   * group act on `store`.
   */
  readonly isStoreGuessed = this.stores.isStoreGuessed.bind(this.stores);
  readonly acceptStore = this.stores.acceptStore.bind(this.stores);

  // Shipping and payment
  readonly setPreSelectedShippingMethodType = this.choices.setPreSelectedShippingMethodType.bind(
    this.choices,
  );
  readonly getShippingMethodType = this.choices.getShippingMethodType.bind(this.choices);
  readonly getAvailableShippingMethods = this.choices.getAvailableShippingMethods.bind(this.choices);
  readonly setShippingMethod = this.choices.setShippingMethod.bind(this.choices);
  readonly setPaymentMethod = this.choices.setPaymentMethod.bind(this.choices);
  readonly setOrigin = this.choices.setOrigin.bind(this.choices);

  // The booked slot
  readonly setBookingSlot = this.booking.setBookingSlot.bind(this.booking);

  // The checkout
  readonly canShop = this.check.canShop.bind(this.check);
  readonly getMinPriceValue = this.check.getMinPriceValue.bind(this.check);
  readonly getMaxPriceValue = this.check.getMaxPriceValue.bind(this.check);
  readonly getMaxOrMin = this.check.getMaxOrMin.bind(this.check);
  readonly isValidCart = this.check.isValidCart.bind(this.check);
  readonly cartHasProblem = this.check.cartHasProblem.bind(this.check);
  readonly setCheckoutStep = this.steps.setCheckoutStep.bind(this.steps);
  readonly getCheckoutStep = this.steps.getCheckoutStep.bind(this.steps);
  readonly getCheckoutNextStepRoute = this.steps.getCheckoutNextStepRoute.bind(this.steps);
  readonly placeOrder = this.placing.placeOrder.bind(this.placing);
  /**
   * Called `totalAsked` in its part; the two after it are `endWait` and `showUnseen` there.
   */
  readonly totalAskedFor = this.orders.totalAsked.bind(this.orders);
  readonly endWaitForOrder = this.orders.endWait.bind(this.orders);
  readonly showUnseenOrders = this.orders.showUnseen.bind(this.orders);

  // This app doesn't use the members below.

  readonly cartTermsChanges = this.current.termsChanges;
  readonly bookingSlotDeadlineOver = this.booking.bookingSlotDeadlineOver;
  readonly _warehouseSubject = this.stores._warehouseSubject;
  readonly setCart = this.current.setCart.bind(this.current);
  readonly clearCart = this.current.clearCart.bind(this.current);
  readonly createCart = this.current.createCart.bind(this.current);
  readonly saveCart = this.current.saveCart.bind(this.current);
  readonly createOrUpdateCartCookie = this.current.createOrUpdateCartCookie.bind(this.current);
  readonly getCartItems = this.reader.getCartItems.bind(this.reader);
  readonly loadCartResources = this.reader.loadCartResources.bind(this.reader);
  readonly updateCartAttributes = this.reader.updateCartAttributes.bind(this.reader);
  readonly updateCartPrices = this.reader.updateCartPrices.bind(this.reader);
  /**
   * Calls the finder directly, without passing through `run` of the start.
   */
  readonly initShoppingCart = this.finder.initShoppingCart.bind(this.finder);
  readonly getCartFromCookie = this.finder.getCartFromCookie.bind(this.finder);
  readonly getCartByUser = this.finder.getCartByUser.bind(this.finder);
  readonly cartHasUser = this.owner.cartHasUser.bind(this.owner);
  readonly updateCartItem = this.lines.updateCartItem.bind(this.lines);
  readonly updateCartItemFromDatabase = this.lines.updateCartItemFromDatabase.bind(this.lines);
  readonly recalculateCartUnitCount = this.lines.recalculateCartUnitCount.bind(this.lines);
  readonly getTotalDiscount = this.lines.getTotalDiscount.bind(this.lines);
  readonly warehouseChanges = this.store.warehouseChanges.bind(this.store);
  readonly setServiceWarehouseId = this.store.setServiceWarehouseId.bind(this.store);
  readonly setShippingAddress = this.store.setShippingAddress.bind(this.store);
  readonly setBillingAddress = this.store.setBillingAddress.bind(this.store);
  readonly isThisTheCartWarehouse = this.store.isThisTheCartWarehouse.bind(this.store);
  readonly getShippingAddress = this.store.getShippingAddress.bind(this.store);
  readonly hasShippingAddress = this.store.hasShippingAddress.bind(this.store);
  readonly checkForWarehouse = this.stores.checkForWarehouse.bind(this.stores);
  readonly loadWarehouses = this.stores.loadWarehouses.bind(this.stores);
  readonly preSelectWarehouseNShipping = this.stores.preSelectWarehouseNShipping.bind(this.stores);
  readonly hasShippingMethodType = this.choices.hasShippingMethodType.bind(this.choices);
  readonly getShippingMethod = this.choices.getShippingMethod.bind(this.choices);
  readonly getShippingMethodExtraData = this.choices.getShippingMethodExtraData.bind(this.choices);
  readonly setShippingMethodExtraData = this.choices.setShippingMethodExtraData.bind(this.choices);
  readonly emptyShippingMethodExtraData = this.choices.emptyShippingMethodExtraData.bind(this.choices);
  readonly getShippingInfo = this.choices.getShippingInfo.bind(this.choices);
  readonly getPaymentInfo = this.choices.getPaymentInfo.bind(this.choices);
  readonly resetBookingSlot = this.booking.resetBookingSlot.bind(this.booking);
  readonly redirectToRebook = this.booking.redirectToRebook.bind(this.booking);
  readonly cantShopRedirect = this.check.cantShopRedirect.bind(this.check);
  readonly isValidValueCart = this.check.isValidValueCart.bind(this.check);
  readonly getPreviousCheckoutStep = this.steps.getPreviousCheckoutStep.bind(this.steps);
  readonly setPreviousCheckoutStep = this.steps.setPreviousCheckoutStep.bind(this.steps);
  readonly getCheckoutWebsiteRoute = this.steps.getCheckoutWebsiteRoute.bind(this.steps);
  readonly getCheckoutPreviousStepRoute = this.steps.getCheckoutPreviousStepRoute.bind(this.steps);
  /**
   * A plain imported function that belongs to no part, so there is nothing to bind.
   */
  readonly deleteCartCookie = dropToken;
}
