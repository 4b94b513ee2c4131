import { computed, DestroyRef, ElementRef, inject, signal, type Signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import type { FormGroup } from '@angular/forms';
import { BACK_BUTTON_PRIORITY, PhoneApp } from '@qov/core/services';
import { fieldFocus } from '../../../kit';
import type { SignUpField } from './sign-up-form';
import { StepHistory } from './step-history';

/** The fields of each step that can be wrong. */
export const HOLDER: SignUpField[] = ['name', 'company', 'full_company', 'username', 'phone', 'dob'];
export const LOGIN: SignUpField[] = ['email', 'password', 'confirmPassword'];
export const ADDRESS: SignUpField[] = ['postal_code', 'street_address_1', 'number', 'city', 'state', 'tos'];

/** While invalid, these disable the "next" button of their step. The last step leads back to other errors. */
const BLOCKING: SignUpField[] = ['name', 'username', 'phone', ...LOGIN, 'tos'];

/** The steps of a form on one page, by their fields. Needs the injection context of the component that shows them. */
export class Steps {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly goToField = fieldFocus();
  private readonly history = new StepHistory();
  private readonly events: Signal<unknown>;

  /** Counted from 1. */
  readonly current = signal(1);
  /** Where the step comes from: 1 from the right, -1 from the left. */
  readonly side = signal(0);
  readonly isLast = computed(() => this.current() === this.asked.length);
  readonly canGoOn = computed(() => {
    this.events();
    // While the place of a postal code is looked up, that of the former code may still stand there.
    const isPlaceKnown = !this.isLast() || !this.form.get('postal_code')!.pending;
    return isPlaceKnown && !this.isBlocked(this.asked[this.current() - 1]!);
  });

  /** `backOut` is what the phone's "back" does on the first step; by default it leaves the page. */
  constructor(
    private readonly form: FormGroup,
    private readonly asked: SignUpField[][],
    backOut = (leaveIt: () => void) => leaveIt(),
  ) {
    this.events = toSignal(form.events);
    this.current.set(Math.min(this.history.step, asked.length));
    const arrivals = this.history.arrivals.subscribe((step) => this.draw(Math.min(step, asked.length)));
    const backButton = inject(PhoneApp).onBackButton(BACK_BUTTON_PRIORITY.withinPage, (leaveIt) => {
      if (this.host.closest('.ion-page-hidden')) leaveIt();
      else if (this.current() === 1) backOut(leaveIt);
      else this.goBack();
    });
    arrivals.add(backButton);
    inject(DestroyRef).onDestroy(() => arrivals.unsubscribe());
  }

  /** Opens a step and focuses its first field, or the first that matches the selector `fields`. */
  show(step: number, fields?: string): void {
    this.draw(step, fields);
    void this.history.goTo(step);
  }

  goBack(): void {
    // A second tap may come before the button is gone.
    if (this.current() > 1) this.show(this.current() - 1);
  }

  /** Goes back to the first step that lacks something: a reload loses the passwords, and an old draft everything. */
  goBackToGap(): void {
    const gap = this.asked.findIndex((fields) => this.isBlocked(fields)) + 1;
    if (gap && gap < this.current()) this.show(gap);
  }

  /** Leads to the first field that is wrong; false where there is none. */
  showProblems(): boolean {
    const wrong = this.asked.findIndex((fields) => fields.some((name) => this.isWrong(name)));
    if (wrong < 0) return false;
    this.form.markAllAsTouched();
    this.show(wrong + 1, ':is(ion-input, ion-select).ng-invalid');
    return true;
  }

  private draw(step: number, fields?: string): void {
    this.side.set(Math.sign(step - this.current()));
    this.current.set(step);
    this.goToField(fields);
  }

  private isBlocked(fields: SignUpField[]): boolean {
    return fields.some((name) => BLOCKING.includes(name) && this.isWrong(name));
  }

  private isWrong(name: SignUpField): boolean {
    return this.form.get(name)!.invalid;
  }
}
