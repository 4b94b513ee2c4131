/*
 * Shows one panel at a time under a row of tab buttons. The set collects its panels as content
 * children and keeps the chosen one in `shown`; each panel injects the set and hides itself while
 * another is chosen. Hidden panels stay in the page, so what they hold outlives a switch.
 */
import { Component, computed, contentChildren, inject, input, linkedSignal } from '@angular/core';

/** One panel of a tab set. */
@Component({
  selector: 'qov-tab',
  template: '<ng-content />',
  host: { role: 'tabpanel', '[attr.aria-label]': 'title()', '[hidden]': '!isShown()' },
})
export class TabComponent {
  readonly title = input.required<string>();

  /**
   * A `qov-tab` outside a `qov-tab-set` fails here, for lack of a provider.
   */
  private readonly set = inject(TabSetComponent);
  protected readonly isShown = computed(() => this.set.shown() === this);
}

/** Shows one of its panels at a time. For tabs that open other screens, use `qov-menu` with `class="tabs"`. */
@Component({
  selector: 'qov-tab-set',
  template: `
    <div role="tablist" class="tabs">
      @for (tab of tabs(); track tab) {
        <button
          type="button"
          role="tab"
          [attr.aria-selected]="tab === shown()"
          [tabindex]="tab === shown() ? 0 : -1"
          (click)="shown.set(tab)"
          (keydown.arrowLeft)="step($event, -1)"
          (keydown.arrowRight)="step($event, 1)"
        >
          {{ tab.title() }}
        </button>
      }
    </div>
    <ng-content />
  `,
})
export class TabSetComponent {
  protected readonly tabs = contentChildren(TabComponent);
  /**
   * Starts at the first panel, and returns to it when the list of panels changes. Undefined while
   * there are none.
   */
  readonly shown = linkedSignal(() => this.tabs()[0]);

  protected step({ currentTarget }: Event, by: number): void {
    const tabs = this.tabs();
    // Adding the length avoids a negative remainder: of three tabs, a step left from the first
    // gives (0 - 1 + 3) % 3 = 2, the last.
    const place = (tabs.indexOf(this.shown()!) + by + tabs.length) % tabs.length;
    this.shown.set(tabs[place]);
    // The buttons stand in the order of `tabs`, so the same index fits both.
    (currentTarget as HTMLElement).parentElement!.querySelectorAll('button')[place]!.focus();
  }
}
