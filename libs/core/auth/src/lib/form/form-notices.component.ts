import { Component, input } from '@angular/core';
import type { FormState } from './form-state';

/** Says over a form what came of it. */
@Component({
  selector: 'qov-form-notices',
  template: `
    @let of = state();
    @if (!of.submitted()) {
      @if (of.showMessages.error && of.errors().length) {
        <div class="notice danger" role="alert">
          @if (headed()) {
            <b>Oh snap!</b>
          }
          <ul>
            @for (text of of.errors(); track $index) {
              <li>{{ text }}</li>
            }
          </ul>
        </div>
      }
      @if (of.showMessages.success && of.messages().length) {
        <div class="notice" role="status">
          @if (headed()) {
            <b>Hooray!</b>
          }
          <ul>
            @for (text of of.messages(); track $index) {
              <li>{{ text }}</li>
            }
          </ul>
        </div>
      }
    }
  `,
})
export class FormNoticesComponent {
  readonly state = input.required<FormState>();
  readonly headed = input(true);
}
