import { Component, input } from '@angular/core';

/** What stands on a form's button: its label, or that the form is on its way. */
@Component({
  selector: 'qov-button-face',
  styles: ':host { display: contents }',
  template: `
    @if (isSubmitting()) {
      <span class="spinner" aria-hidden="true"></span> Carregando
    } @else {
      {{ label() }}
    }
  `,
})
export class ButtonFaceComponent {
  readonly label = input<string>();
  readonly isSubmitting = input.required<boolean>();
}
