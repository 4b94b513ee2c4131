/*
 * Renders one icon and number per kind of box, going by the kinds in `BOX_KINDS` and not by the
 * counts it receives, so the row is already there while the counts load.
 */
import { booleanAttribute, Component, computed, input } from '@angular/core';
import type { BoxKind } from '@qov/plugins/store';
import { BOX_KINDS, BoxKindComponent } from './box-kind.component';
import type { BoxCounts } from './order-boxes';

/** How many boxes of each kind an order has; blank until that is loaded. */
@Component({
  selector: 'qov-box-counts',
  imports: [BoxKindComponent],
  template: `
    <ul>
      @for (count of shown(); track count.kind) {
        <li><qov-box-kind [kind]="count.kind" /> {{ count.boxes }}</li>
      }
    </ul>
  `,
  styles: `
    /* The icons are sized in em, so they match the numbers. */
    :host {
      font-size: var(--qov-text-xl);
    }
    ul {
      display: flex;
      flex-wrap: wrap;
      justify-content: space-evenly;
      gap: var(--qov-space-2) var(--qov-space-4);
      margin: 0;
      padding: 0;
      list-style: none;
    }
    li {
      display: flex;
      align-items: center;
      gap: var(--qov-space-2);
      font-weight: 800;
    }
  `,
})
export class BoxCountsComponent {
  readonly counts = input<BoxCounts>();
  /** Leaves out the kinds without boxes. */
  readonly withoutEmpty = input(false, { transform: booleanAttribute });

  /**
   * Counts of 2 regular, 0 frozen and 1 fragile show as 2, 0, 1, or as 2, 1 with `withoutEmpty`.
   * That option also drops kinds whose count is still undefined, so nothing shows until the counts
   * arrive.
   */
  protected readonly shown = computed(() =>
    (Object.keys(BOX_KINDS) as BoxKind[])
      .map((kind) => ({ kind, boxes: this.counts()?.[kind] }))
      .filter(({ boxes }) => boxes || !this.withoutEmpty()),
  );
}
