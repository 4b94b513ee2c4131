/*
 * Decides which face the buy control shows and what a tap on it does. `state` is derived from the
 * signals of the base class; it becomes the host's CSS class and also steers the label and
 * `tapAdd`. Changes of the amount go through `onButtonClick`, which lets the base class act first
 * and then compares before and after to decide about focus and the options dialog.
 */
import { Component, computed, inject, signal, viewChild, type ElementRef } from '@angular/core';
import { isCountedInPortions, isLimitedByWeight } from '@qov/core/data';
import { StoreQuestion } from '../../theme-corvana/store-question.service';
import { BuyControl } from '../buy-control';
import { ProductOpener } from '../product-opener.service';

/** "Comprar", and a stepper once the product lies in the cart. */
@Component({
  selector: 'qov-btn-add-to-cart-a1',
  templateUrl: './btn-add-to-cart-a1.component.html',
  styleUrl: './btn-add-to-cart-a1.component.css',
  host: { '[class]': 'state()' },
})
export class BtnAddToCartA1Component extends BuyControl {
  private readonly stores = inject(StoreQuestion);
  private readonly opener = inject(ProductOpener);
  private readonly add = viewChild<ElementRef<HTMLElement>>('add');

  /**
   * The order of the checks is the rule: loading hides everything else, and an unavailable product
   * never reaches 'storeless', so nobody is asked for a store on its behalf. A non-zero
   * `amountToCommit` keeps the stepper even while the cart's amount is 0.
   */
  protected readonly state = computed(() => {
    if (this.loadingButton()) return 'loading';
    if (this.unavailable()) return this.canShop() ? 'unavailable' : 'nothing';
    if (!this.canShop()) return 'storeless';
    return this.amountInCart() > 0 || this.amountToCommit() !== 0 ? 'stepper' : 'buy';
  });
  /**
   * The cast is narrower than the truth: 'buy', 'storeless' and 'nothing' have no entry, and the
   * lookup's undefined then falls back to "Comprar".
   */
  protected readonly addLabel = computed(() => {
    const labels = { loading: 'Carregando', unavailable: 'Indisponível', stepper: 'Aumentar' };
    const state = this.state() as keyof typeof labels;
    return `${labels[state] ?? 'Comprar'}: ${this.sold()?.name}`;
  });
  protected readonly qty_in_weight = computed(() => isCountedInPortions(this.sold()));
  protected readonly approximateWeight = computed(() => {
    const isWeighedByUnit = isLimitedByWeight(this.sold()) && !this.qty_in_weight();
    return isWeighedByUnit && this.showQty() && this.amountInCart() > 0
      ? this.weightAmountInCart()
      : undefined;
  });
  /** Whether the customer has changed the amount here: only then screen readers announce it. */
  protected readonly wasTapped = signal(false);

  protected tapAdd(): void {
    if (this.state() === 'storeless') void this.openModal();
    else if (this.state() === 'buy' || !this.isMaxQtyReached()) this.onButtonClick();
  }

  /**
   * An unchanged `amountToCommit` means that the base class did not take the tap, so nothing may
   * follow from it. Going from 0 to 1 asks for options if the product requires them; from 2 to 1
   * doesn't, because `qty` is -1.
   */
  override onButtonClick(qty: 1 | -1 = 1): void {
    const before = this.amountToCommit();
    super.onButtonClick(qty);
    if (this.amountToCommit() === before) return;
    this.wasTapped.set(true);
    // The minus button disappears with the last unit, and the focus with it.
    if (this.amountInCart() === 0) this.add()?.nativeElement.focus({ preventScroll: true });
    const asksForOptions = qty > 0 && this.amountInCart() === 1 && this.sold()?.option_required;
    if (asksForOptions && !this.noModal()) void this.openModalProduct();
  }

  protected async openModalProduct(): Promise<void> {
    await this.opener.askForOptions(this.sold()!);
  }

  protected async openModal(): Promise<void> {
    await this.stores.ask();
  }
}
