import { Component, computed, input } from '@angular/core';

/** A text whose postal codes and phone numbers never break at their hyphens. */
@Component({
  selector: '[qovWholeNumbers]',
  template: `
    @for (part of parts(); track $index) {
      <span [class.whole]="$odd">{{ part }}</span>
    }
  `,
  styles: `
    .whole {
      white-space: nowrap;
    }
  `,
})
export class WholeNumbersComponent {
  readonly qovWholeNumbers = input.required<string>();

  /** Every second part is a number. */
  protected readonly parts = computed(() => this.qovWholeNumbers().split(/(\d+-\d+)/));
}
