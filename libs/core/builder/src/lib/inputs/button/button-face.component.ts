import { Component, input } from '@angular/core';

/** The content of a form's button: its label, or a spinner while the form is being sent. */
@Component({
  selector: 'qov-button-face',
  styles: ':host { display: contents; }',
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
