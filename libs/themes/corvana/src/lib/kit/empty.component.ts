/*
 * Shows a drawing that screen readers skip, the text with its line breaks kept, and whatever the
 * parent projects below it. On creation it also hands the text to `announce`.
 */
import { Component, input } from '@angular/core';
import { announce } from './announce';

/** Message for an empty page or list, with a button if the content has one. */
@Component({
  selector: 'qov-empty',
  host: { class: 'instead' },
  template: `
    <svg viewBox="0 0 96 120" aria-hidden="true">
      <path
        d="M4 37h88l-7 71a9 9 0 0 1-9 8H20a9 9 0 0 1-9-8zM27 48V25a21 21 0 0 1 42 0v23M34 72v6M62 72v6M34 92c7 9 21 9 28 0"
      />
    </svg>
    <p>{{ text() }}</p>
    <ng-content />
  `,
  styles: `
    :host {
      padding-top: 15vh;
    }
    svg {
      height: min(120px, 25vh);
      fill: none;
      stroke: var(--ion-color-medium);
      stroke-width: 6;
      stroke-linecap: round;
      stroke-linejoin: round;
    }
    p {
      white-space: pre-line;
    }
  `,
})
export class EmptyComponent {
  readonly text = input.required<string>();

  constructor() {
    // Passes the signal, not its value: a required input has none in the constructor yet, and
    // reading it there would throw.
    announce(this.text);
  }
}
