import { Component, input, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import type { TextMask } from '../text/mask';
import { TypedTextDirective } from '../text/typed-text.directive';

/** The box for the value of a condition. After it is left, it shows what will be compared. */
@Component({
  selector: 'qov-logic-value',
  imports: [FormsModule, TypedTextDirective],
  host: { class: 'form-group', style: 'margin: 0' },
  template: `
    <input
      qovTypedText
      class="form-control"
      aria-label="Value"
      [attr.aria-invalid]="isWrong() || null"
      [attr.inputmode]="mask()?.inputMode"
      [mask]="mask()"
      [ngModel]="text()"
      (ngModelChange)="entered.emit($event)"
    />
    @if (isWrong()) {
      <div class="alert alert-danger" role="alert">Informe um número</div>
    }
  `,
})
export class LogicValueComponent {
  readonly text = input.required<string>();
  readonly mask = input.required<TextMask | null>();
  readonly isWrong = input(false);
  readonly entered = output<string>();
}
