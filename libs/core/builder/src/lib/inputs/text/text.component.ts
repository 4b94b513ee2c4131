import { Component, computed, inject, Injector } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { sameContent } from '@qov/core/data';
import { NgxMaskPipe, provideNgxMask } from 'ngx-mask';
import { follow } from '../../control-changes';
import { BuilderInput } from '../builder-input';
import { InputFrameComponent } from '../input-frame.component';
import { ToldStateDirective } from '../told-state.directive';
import { AmountMask } from './amount-mask';
import { HalfTypedDirective } from './half-typed.directive';
import { readMask } from './mask';
import { isTickKind, TypedTextDirective } from './typed-text.directive';

/** The keyboard and the autofill that phones offer, by the `type` of the `<input>`. */
const KINDS: Record<string, { autocomplete?: string; inputMode?: string }> = {
  email: { autocomplete: 'email', inputMode: 'email' },
  tel: { autocomplete: 'tel', inputMode: 'tel' },
  // Otherwise the browser fills in the password of the person who edits the record.
  password: { autocomplete: 'new-password' },
};

/** A single-line `<input>` of the field's `inputType`. */
@Component({
  selector: 'qov-form-input',
  imports: [
    HalfTypedDirective,
    InputFrameComponent,
    ReactiveFormsModule,
    ToldStateDirective,
    TypedTextDirective,
  ],
  providers: [provideNgxMask(), NgxMaskPipe],
  template: `
    <qov-input-frame [config]="config()" [control]="control()" [inputId]="inputId">
      <input
        qovTypedText
        qovHalfTyped
        [class]="isTick() ? 'form-check-input' : 'form-control'"
        [id]="inputId"
        [type]="kind()"
        [mask]="mask()"
        [isLocked]="!!config().disabled"
        [placeholder]="config().placeholder ?? ''"
        [attr.autocomplete]="config().autocomplete ?? traits()?.autocomplete"
        [attr.inputmode]="mask()?.inputMode ?? traits()?.inputMode"
        [attr.aria-describedby]="inputId + '-messages'"
        [formControl]="control()"
      />
    </qov-input-frame>
  `,
})
export class BuilderFormInputComponent extends BuilderInput {
  private readonly injector = inject(Injector);

  private readonly values = follow(this.group, (group) => group.value as unknown);
  /** Compared by content: a new `AmountMask` would not know what has been typed so far. */
  private readonly maskOptions = computed(
    () => {
      const { mask } = this.config();
      return typeof mask === 'function' ? mask(this.values() as never) : mask;
    },
    { equal: sameContent },
  );
  protected readonly mask = computed(() => {
    const { inputType } = this.config();
    const mask = this.maskOptions();
    if (mask) return readMask(mask, () => this.injector.get(NgxMaskPipe));
    return inputType === 'number' ? new AmountMask({ decimal: Infinity, isSigned: true }) : null;
  });
  protected readonly kind = computed(() => {
    const { inputType = 'text' } = this.config();
    if (inputType === 'phone') return 'tel';
    // Not "number": such an `<input>` refuses points between thousands, and also the decimal comma if the
    // browser's language is English.
    return inputType === 'number' ? 'text' : inputType;
  });
  protected readonly isTick = computed(() => isTickKind(this.kind()));
  protected readonly traits = computed(() => (Object.hasOwn(KINDS, this.kind()) ? KINDS[this.kind()] : null));
}
