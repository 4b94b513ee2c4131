import { Directive, effect, ElementRef, inject, input, Renderer2, signal, untracked } from '@angular/core';
import {
  COMPOSITION_BUFFER_MODE,
  DefaultValueAccessor,
  NG_VALIDATORS,
  NG_VALUE_ACCESSOR,
  type ValidationErrors,
  type Validator,
} from '@angular/forms';
import { date, localTime } from '@qov/core/data';
import { countCharacters, formatTyped, layOutTyped } from '@qov/core/shared';
import { formatISO } from 'date-fns';
import type { TextMask } from './mask';

const MOMENT = /^\d{4}-\d{2}-\d{2}T/;

/**
 * Converts a date with time to local time. A mask may show only the day, and the server's days begin three
 * hours earlier than those in Brazil.
 */
function inLocalTime(text: string): string {
  const moment = MOMENT.test(text) ? date.read(text) : text;
  return moment instanceof Date ? formatISO(moment) : text;
}

/** Whether an `<input>` of this type is ticked instead of typed into. */
export const isTickKind = (kind: string): boolean => kind === 'checkbox' || kind === 'radio';

/**
 * Binds an input element to its control. A field's `conditionalValue` may rewrite the text while it is being typed,
 * as with a product's SKU: `writeValue` then keeps the caret before the same text.
 */
@Directive({
  selector: 'input[qovTypedText], textarea[qovTypedText]',
  providers: [
    { provide: NG_VALUE_ACCESSOR, useExisting: TypedTextDirective, multi: true },
    { provide: NG_VALIDATORS, useExisting: TypedTextDirective, multi: true },
  ],
  host: {
    '[disabled]': 'isLocked() || isControlDisabled()',
    '(beforeinput)': 'noteSelection($event)',
    '(compositionstart)': 'noteSelection($event)',
    '(blur)': 'showValue()',
  },
})
export class TypedTextDirective extends DefaultValueAccessor implements Validator {
  readonly mask = input<TextMask | null>(null);
  readonly isLocked = input(false);

  protected readonly isControlDisabled = signal(false);
  private readonly box = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;

  /**
   * Whether the user has typed since the form last wrote a value. Only typed text is checked against the mask: a
   * value from the record must not make the form invalid.
   */
  private isTyped = false;
  /** Whether all text was selected before the current entry, which then replaces it. */
  private isAllSelected = false;
  private checkAgain?: () => void;

  constructor() {
    super(inject(Renderer2), inject(ElementRef), inject(COMPOSITION_BUFFER_MODE, { optional: true })!);
    effect(() => {
      // Another mask has to know the text, or it takes the point of a held "12.000" for one between thousands.
      this.mask()?.layOut(this.box.value);
      if (this.isTyped) untracked(() => this.checkAgain?.());
    });
    formatTyped(
      this.box,
      () => !!this.mask(),
      (_, typed) => this.layOut(typed),
    );
  }

  private layOut(typed: string): void {
    const { box } = this;
    const mask = this.mask();
    this.isTyped = true;
    if (isTickKind(box.type)) box.value = box.checked ? 'Sim' : '';
    else if (mask)
      layOutTyped(
        box,
        (text) => mask.layOutTyped?.(text, this.isAllSelected) ?? mask.layOut(text),
        mask.layOutTyped ? '' : typed,
      );
  }

  protected noteSelection(event: Event): void {
    // A composed text replaces what was selected when it was begun.
    if ((event as InputEvent).isComposing) return;
    const { value, selectionStart, selectionEnd } = this.box;
    this.isAllSelected = selectionStart === 0 && selectionEnd === value.length;
  }

  protected showValue(): void {
    const { box } = this;
    const mask = this.mask();
    // The box keeps the focus if only the browser's window has lost it: the user may go on typing.
    if (!mask?.read || !this.isTyped || box === document.activeElement) return;
    box.value = mask.layOut(mask.read(box.value));
  }

  override registerOnChange(change: (text: string) => object): void {
    super.registerOnChange((text: string) => change(this.mask()?.read?.(text) ?? text));
  }

  registerOnValidatorChange(checkAgain: () => void): void {
    this.checkAgain = checkAgain;
  }

  validate(): ValidationErrors | null {
    const { value } = this.box;
    return !this.isTyped || !value || this.mask()?.isWhole(value) !== false ? null : { mask: value };
  }

  override writeValue(value: unknown): void {
    this.isTyped = false;
    const { box } = this;
    const text = this.textOf(value);
    if (isTickKind(box.type)) box.checked = text !== '' && text !== 'false';
    if (text === box.value) return;
    // Inputs of some types, such as "email", report no caret (null), and boxes without the focus need none.
    const caret = box === document.activeElement ? box.selectionEnd : null;
    const behind = box.value.length - (caret ?? 0);
    box.value = text;
    if (caret === null) return;
    const place = Math.max(0, text.length - behind);
    box.setSelectionRange(place, place);
  }

  private textOf(value: unknown): string {
    if (value instanceof Date) return localTime(value);
    const held = String(value ?? '');
    const text = this.isLocked() && this.mask() ? inLocalTime(held) : held;
    const laidOut = this.mask()?.layOut(text) ?? text;
    // In an editable box the mask must not shorten the record's value: the next save would store the shorter one.
    return this.isLocked() || countCharacters(laidOut) === countCharacters(text) ? laidOut : text;
  }

  override setDisabledState(isDisabled: boolean): void {
    this.isControlDisabled.set(isDisabled);
  }
}
