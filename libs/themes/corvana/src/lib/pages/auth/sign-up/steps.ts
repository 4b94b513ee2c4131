import { computed, DestroyRef, ElementRef, inject, signal, type Signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import type { FormGroup } from '@angular/forms';
import { BACK_BUTTON_PRIORITY, PhoneApp } from '@qov/core/services';
import { fieldFocus } from '../../../kit';
import type { SignUpField } from './sign-up-form';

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
  private readonly events: Signal<unknown>;

  /** Counted from 1. */
  readonly current = signal(1);
  /** Where the step comes from: 1 from the right, -1 from the left. */
  readonly side = signal(0);
  readonly isLast = computed(() => this.current() === this.asked.length);
  readonly canGoOn = computed(() => {
    this.events();
    const asked = this.asked[this.current() - 1]!;
    return !asked.some((name) => BLOCKING.includes(name) && this.isWrong(name));
  });

  constructor(
    private readonly form: FormGroup,
    private readonly asked: SignUpField[][],
  ) {
    this.events = toSignal(form.events);
    const backButton = inject(PhoneApp).onBackButton(BACK_BUTTON_PRIORITY.withinPage, (leaveIt) => {
      const isCovered = this.host.closest('.ion-page-hidden');
      if (isCovered || this.current() === 1) leaveIt();
      else this.goBack();
    });
    inject(DestroyRef).onDestroy(() => backButton.unsubscribe());
  }

  /** Opens a step and focuses its first field, or the first that matches the selector `fields`. */
  show(step: number, fields?: string): void {
    this.side.set(Math.sign(step - this.current()));
    this.current.set(step);
    this.goToField(fields);
  }

  goBack(): void {
    // A second tap may come before the button is gone.
    if (this.current() > 1) this.show(this.current() - 1);
  }

  /** Leads to the first field that is wrong; false where there is none. */
  showProblems(): boolean {
    const wrong = this.asked.findIndex((fields) => fields.some((name) => this.isWrong(name)));
    if (wrong < 0) return false;
    this.form.markAllAsTouched();
    this.show(wrong + 1, 'ion-input.ng-invalid');
    return true;
  }

  private isWrong(name: SignUpField): boolean {
    return this.form.get(name)!.invalid;
  }
}
