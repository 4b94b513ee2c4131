import { booleanAttribute, Component, DestroyRef, ElementRef, inject, input, signal } from '@angular/core';
import { HEAD_START } from '@qov/plugins/store';

/** Milliseconds without movement after which the row counts as standing still. */
const REST_MS = 120;

/**
 * A row of items that is swiped sideways. The component that uses it sets how wide the items are and where they
 * stop (`scroll-snap-align`).
 */
@Component({
  selector: 'ul[qovSlider]',
  exportAs: 'qovSlider',
  template: '<ng-content />',
  styles: `
    :host {
      display: flex;
      position: relative;
      margin: 0;
      overflow: auto hidden;
      overscroll-behavior-x: contain;
      list-style: none;
      scroll-snap-type: x mandatory;
      scrollbar-width: none;
    }
    /* A mouse cannot swipe: it needs the scrollbar. */
    @media (hover: hover) and (pointer: fine) {
      :host {
        scrollbar-width: thin;
      }
    }
  `,
  // Safari doesn't announce a list without markers as a list.
  host: { role: 'list', '[style.scroll-snap-type]': "free() ? 'none' : null" },
})
export class SliderComponent {
  /** How many items at each end repeat those of the other end, so that the row never ends. */
  readonly copies = input(0);
  /** Milliseconds after which an endless row moves to its next item by itself; 0 leaves it to the customer. */
  readonly turnEvery = input(0);
  /** Milliseconds that such a move takes. */
  readonly turnTime = input(300);
  /** The row can stop anywhere. Its places, which the dots show, are then one row width apart instead of one item. */
  readonly free = input(false, { transform: booleanAttribute });

  private readonly places = signal(0);
  private readonly place = signal(0);
  private readonly seen = signal(0);
  /** The number of places at which the row can stop, and the current one. */
  readonly count = this.places.asReadonly();
  readonly current = this.place.asReadonly();
  /** How many items, from the first on, have been in sight or close to it; the others can be drawn later. */
  readonly reached = this.seen.asReadonly();

  private readonly row: HTMLElement = inject(ElementRef).nativeElement;
  /** Items count as reached within this distance of the visible part: in row widths, and 1 after `HEAD_START`. */
  private ahead = 0.25;
  private isHeld = false;
  private restTimer?: ReturnType<typeof setTimeout>;
  private turning: Animation[] = [];

  constructor() {
    // Not bound in the template: Angular would run change detection for each scroll event.
    this.row.addEventListener('scroll', () => this.follow(), { passive: true });
    this.row.addEventListener('touchstart', () => this.hold(true), { passive: true });
    this.row.addEventListener('touchend', () => this.hold(false));
    this.row.addEventListener('touchcancel', () => this.hold(false));
    const size = new ResizeObserver(() => this.fit());
    size.observe(this.row);
    // Other items may leave the row as large as it was. Observed anew, it reports its size after their layout.
    const items = new MutationObserver(() => {
      size.unobserve(this.row);
      size.observe(this.row);
    });
    items.observe(this.row, { childList: true });
    const looksAhead = setTimeout(() => {
      this.ahead = 1;
      this.follow();
    }, HEAD_START);
    inject(DestroyRef).onDestroy(() => {
      size.disconnect();
      items.disconnect();
      clearTimeout(looksAhead);
      clearTimeout(this.restTimer);
    });
  }

  /** Moves the row to one of its places. */
  show(place: number): void {
    const { row } = this;
    const left = this.free() ? place * row.clientWidth : this.middleOf(this.copies() + place);
    row.scrollTo({ left, behavior: 'smooth' });
  }

  private middleOf(item: number): number {
    const { offsetLeft, offsetWidth } = this.row.children[item] as HTMLElement;
    return offsetLeft - (this.row.clientWidth - offsetWidth) / 2;
  }

  private fit(): void {
    if (this.copies() && this.row.clientWidth)
      this.row.scrollLeft = this.middleOf(this.copies() + this.place());
    this.follow();
  }

  private follow(): void {
    const { scrollLeft, scrollWidth, clientWidth, childElementCount: items } = this.row;
    // A page that lies under another has no size.
    if (!clientWidth) return;
    const stops = this.free() ? Math.ceil(scrollWidth / clientWidth) : items;
    const places = Math.max(stops - 2 * this.copies(), 1);
    const stop = Math.round((scrollLeft / Math.max(scrollWidth - clientWidth, 1)) * (stops - 1));
    this.places.set(places);
    this.place.set((stop - this.copies() + places) % places);
    const inSight = Math.ceil((items * (scrollLeft + (1 + this.ahead) * clientWidth)) / scrollWidth);
    this.seen.update((before) => Math.max(before, inSight));
    this.settleLater();
  }

  private hold(isHeld: boolean): void {
    this.isHeld = isHeld;
    for (const move of this.turning) move.finish();
    this.settleLater();
  }

  private settleLater(): void {
    clearTimeout(this.restTimer);
    if (this.copies() && !this.isHeld) this.restTimer = setTimeout(() => this.settle(), REST_MS);
  }

  /** Goes from a copy to the item that it repeats, unseen. */
  private settle(): void {
    this.row.scrollLeft = this.middleOf(this.copies() + this.place());
    if (this.turnEvery()) this.restTimer = setTimeout(() => void this.turn(), this.turnEvery());
  }

  private async turn(): Promise<void> {
    if (this.mustStandStill()) return this.settle();
    const [here, next] = [0, 1].map((step) => this.middleOf(this.copies() + this.place() + step));
    const way = { transform: ['none', `translateX(${here! - next!}px)`] };
    // Animated by transform: the duration of smooth scrolling can't be set.
    this.turning = Array.from(this.row.children, (item) =>
      item.animate(way, { duration: this.turnTime(), easing: 'ease' }),
    );
    await Promise.all(this.turning.map((move) => move.finished));
    this.turning = [];
    this.row.scrollLeft = next!;
  }

  /** The row doesn't move by itself under a mouse or the keyboard's focus, out of sight, or with reduced motion. */
  private mustStandStill(): boolean {
    const { top, bottom, width } = this.row.getBoundingClientRect();
    const isInSight = width > 0 && bottom > 0 && top < innerHeight && !document.hidden;
    return (
      !isInSight ||
      matchMedia('(prefers-reduced-motion: reduce)').matches ||
      (matchMedia('(hover: hover)').matches && this.row.matches(':hover')) ||
      this.row.querySelector(':focus-visible') !== null
    );
  }
}
