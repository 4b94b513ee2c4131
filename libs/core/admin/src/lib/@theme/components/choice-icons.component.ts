import { Component, input, output } from '@angular/core';
import type { LayoutChoice } from '@qov/core/services';

/** The SVG path of each choice's icon. */
const DRAWINGS: Record<string, string> = {
  'nb-layout-default': 'M4 9h16M4 9v11h16V9M4 9V4h16v5',
  'nb-layout-two-column': 'M4 9h16M4 9v11h16V9M4 9V4h16v5M12 9v11',
  'nb-layout-centre': 'M4 9h16M4 9v11h16V9M4 9V4h16v5M8 9v11M16 9v11',
  'nb-layout-sidebar-left': 'M4 4h16v16H4zM9 4v16',
  'nb-layout-sidebar-right': 'M4 4h16v16H4zM15 4v16',
};

/** Icon buttons, of which one is chosen. */
@Component({
  selector: 'qov-choice-icons',
  template: `
    @for (choice of choices(); track choice.id) {
      <button
        type="button"
        class="icon-button"
        [attr.aria-pressed]="choice.id === chosen().id"
        [attr.aria-label]="choice.name"
        [title]="choice.name"
        (click)="choose.emit(choice)"
      >
        <svg viewBox="0 0 24 24" aria-hidden="true"><path [attr.d]="drawings[choice.icon]" /></svg>
      </button>
    }
  `,
  styles: `
    :host {
      display: flex;
      gap: var(--qov-space-1);
      margin-block: var(--qov-space-2) var(--qov-space-4);
    }
    svg {
      width: 1.5em;
      fill: none;
      stroke: currentColor;
      stroke-width: 1.5;
      stroke-linejoin: round;
    }
  `,
})
export class ChoiceIconsComponent {
  readonly choices = input.required<readonly LayoutChoice[]>();
  readonly chosen = input.required<LayoutChoice>();
  readonly choose = output<LayoutChoice>();

  protected readonly drawings = DRAWINGS;
}
