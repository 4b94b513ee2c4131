import {
  afterNextRender,
  afterRenderEffect,
  ChangeDetectorRef,
  DestroyRef,
  Directive,
  ElementRef,
  inject,
  input,
} from '@angular/core';
import { FormControl, NgControl } from '@angular/forms';
import { countCharacters, formatTyped, inFormOf, layOutTyped } from '@qov/core/shared';
import { NgxMaskPipe, provideNgxMask } from 'ngx-mask';

/**
 * Formats the text of an Ionic input while it is typed, as in `mask="00000-000"`. The form control holds the
 * formatted text, also of a value that the app sets. An empty mask leaves the text as it is. For texts that no pattern
 * describes, the mask is a function.
 */
@Directive({ selector: 'ion-input[mask]', providers: [provideNgxMask(), NgxMaskPipe] })
export class UiMaskDirective {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly masks = inject(NgxMaskPipe);
  private readonly field = inject(NgControl, { self: true, optional: true });
  private readonly view = inject(ChangeDetectorRef);
  private readonly destroyRef = inject(DestroyRef);

  readonly mask = input.required<string | ((text: string) => string)>();

  constructor() {
    // Ionic reads the inner input when the event reaches it, so the text has to be ready before.
    formatTyped(
      this.host,
      () => !!this.mask(),
      (box, typed) =>
        layOutTyped(box, (text) => this.layOut(text), typeof this.mask() === 'string' ? typed : ''),
    );
    afterNextRender(() => this.control?.registerOnChange(() => this.layOutHeld()));
    afterRenderEffect(() => this.layOutHeld());
  }

  private get control(): FormControl | undefined {
    const control = this.field?.control;
    return control instanceof FormControl ? control : undefined;
  }

  private layOut(text: string): string {
    const mask = this.mask();
    if (typeof mask === 'function') return mask(text);
    return mask ? this.masks.transform(inFormOf(mask, text), mask) : text;
  }

  private layOutHeld(): void {
    // Read first: the effect must follow the mask also while the field is empty.
    const mask = this.mask();
    const value: unknown = this.control?.value;
    // The form control may outlive this input.
    if (!value || this.destroyRef.destroyed) return;
    const held = String(value);
    const text = this.layOut(held);
    if (text === value || !keepsText(mask, held, text)) return;
    // No event here: the call that has set the value sends its own.
    this.control?.setValue(text, { emitEvent: false });
    this.view.markForCheck();
  }
}

/**
 * Whether a mask changes only the punctuation of a stored text, or leaves out Brazil's "+55". It cuts off the end of a
 * longer one, and takes the first digits of a local or foreign phone number for an area code.
 */
function keepsText(mask: unknown, stored: string, laidOut: string): boolean {
  if (String(mask).startsWith('(00)')) return /^(\+55([\s().-]*\d){10,11}|\d{10,11})$/.test(stored);
  return countCharacters(laidOut) === countCharacters(stored);
}
