import { Component, computed } from '@angular/core';
import { BuilderInput } from '../builder-input';

/** Chooses one of two values. */
@Component({
  selector: 'qov-form-switch',
  template: `
    <div class="form-group">
      @if (config().label; as label) {
        <span class="form-label">{{ label }}</span>
      }
      <label class="captions" [class.vertical]="config().switch_vertical">
        @if (config().switch_vertical) {
          <span class="active">{{ currentValueLabel() }}</span>
        } @else {
          <span [class.active]="isFirstValue()">{{ firstLabel() }}</span>
        }
        <input
          type="checkbox"
          role="switch"
          [attr.aria-label]="config().label"
          [checked]="isSecondValue()"
          [disabled]="!!config().disabled"
          (change)="changeValue()"
          (blur)="control().markAsTouched()"
        />
        <span [class]="config().disabled ? 'switch-disabled slider' : 'slider'"></span>
        @if (!config().switch_vertical) {
          <span [class.active]="isSecondValue()">{{ secondLabel() }}</span>
        }
      </label>
    </div>
  `,
  styleUrl: './switch.component.css',
})
export class BuilderFormSwitcherComponent extends BuilderInput {
  private readonly firstValue = computed(() => given(this.config().switch_first_value, false));
  private readonly secondValue = computed(() => given(this.config().switch_second_value, true));
  protected readonly firstLabel = computed(() => given(this.config().switch_first_label, 'Não'));
  protected readonly secondLabel = computed(() => given(this.config().switch_second_label, 'Sim'));

  // A control may hold neither value. The switch is off then, and neither of its two labels is marked; with
  // `switch_vertical`, the second label is shown.
  protected readonly isFirstValue = computed(() => this.value() === this.firstValue());
  protected readonly isSecondValue = computed(() => this.value() === this.secondValue());
  protected readonly currentValueLabel = computed(() =>
    this.isFirstValue() ? this.firstLabel() : this.secondLabel(),
  );

  protected changeValue(): void {
    const control = this.control();
    control.markAsDirty();
    control.setValue(this.isSecondValue() ? this.firstValue() : this.secondValue());
  }
}

/** Only undefined means "not given": null is a valid value, and so is an empty label. */
const given = <T>(option: T | undefined, otherwise: T): T => (option === undefined ? otherwise : option);
