import { Component, computed, inject, Injector } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { NgxMaskPipe, provideNgxMask } from 'ngx-mask';
import { BuilderInput } from '../builder-input';
import { InputFrameComponent } from '../input-frame.component';
import { ToldStateDirective } from '../told-state.directive';
import { DecimalCommaDirective } from './decimal-comma.directive';
import { HalfTypedDirective } from './half-typed.directive';
import { readMask } from './mask';
import { isTickKind, TypedTextDirective } from './typed-text.directive';

/** What phones and password stores need to know about a kind of text. */
const KINDS: Record<string, { autocomplete?: string; inputMode?: string }> = {
  email: { autocomplete: 'email', inputMode: 'email' },
  tel: { autocomplete: 'tel', inputMode: 'tel' },
  // Else the browser puts the password of whoever edits a record into it.
  password: { autocomplete: 'new-password' },
};

/** A box of one line. */
@Component({
  selector: 'qov-form-input',
  imports: [
    DecimalCommaDirective,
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
        qovDecimalComma
        [class]="isTick() ? 'form-check-input' : 'form-control'"
        [id]="inputId"
        [type]="kind()"
        [mask]="mask()"
        [isLocked]="!!config().disabled"
        [placeholder]="config().placeholder ?? ''"
        [attr.step]="kind() === 'number' ? 'any' : null"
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

  protected readonly mask = computed(() => {
    const { mask } = this.config();
    return mask ? readMask(mask, () => this.injector.get(NgxMaskPipe)) : null;
  });
  protected readonly kind = computed(() => {
    const { inputType = 'text' } = this.config();
    if (inputType === 'phone') return 'tel';
    // Number boxes take no text that a mask lays out.
    return inputType === 'number' && this.mask() ? 'text' : inputType;
  });
  protected readonly isTick = computed(() => isTickKind(this.kind()));
  protected readonly traits = computed(() => (Object.hasOwn(KINDS, this.kind()) ? KINDS[this.kind()] : null));
}
