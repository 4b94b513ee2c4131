import { booleanAttribute, Component, DestroyRef, ElementRef, inject, input, signal } from '@angular/core';
import { HEAD_START } from '@qov/plugins/store';

/** Milliseconds without movement after which the row counts as standing still. */
const REST = 120;

/**
 * A row of items that is swiped sideways. How wide they are and where they come to rest
 * (`scroll-snap-align`) is up to the one who fills it.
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
    /* A mouse cannot swipe. */
    @media (hover: hover) and (pointer: fine) {
      :host {
        scrollbar-width: thin;
      }
    }
  `,
  // Without markers Safari no longer tells it as a list.
  host: { role: 'list', '[style.scroll-snap-type]': "free() ? 'none' : null" },
})
export class SliderComponent {
  /** How many items at each end repeat those of the other end, so that the row never ends. */
  readonly copies = input(0);
  /** Milliseconds after which an endless row turns by itself; 0 leaves it to the customer. */
  readonly turnEvery = input(0);
  /** Milliseconds that such a turn takes. */
  readonly turnTime = input(300);
  /** The row stops anywhere; its places are then whole views instead of items. */
  readonly free = input(false, { transform: booleanAttribute });

  private readonly places = signal(0);
  private readonly place = signal(0);
  private readonly seen = signal(0);
  /** At how many places the row can rest, and at which it is. */
  readonly count = this.places.asReadonly();
  readonly current = this.place.asReadonly();
  /** How many items, from the first on, have been in sight or close to it; the others can wait. */
  readonly reached = this.seen.asReadonly();

  private readonly row: HTMLElement = inject(ElementRef).nativeElement;
  /** How far beyond what shows items count as reached, in views. */
  private ahead = 0.25;
  private isHeld = false;
  private rest?: ReturnType<typeof setTimeout>;
  private turning: Animation[] = [];

  constructor() {
    // Not as listeners of the template: each movement would have the whole page checked.
    this.row.addEventListener('scroll', () => this.follow(), { passive: true });
    this.row.addEventListener('touchstart', () => this.hold(true), { passive: true });
    this.row.addEventListener('touchend', () => this.hold(false));
    this.row.addEventListener('touchcancel', () => this.hold(false));
    const size = new ResizeObserver(() => this.fit());
    size.observe(this.row);
    const looksAhead = setTimeout(() => {
      this.ahead = 1;
      this.follow();
    }, HEAD_START);
    inject(DestroyRef).onDestroy(() => {
      size.disconnect();
      clearTimeout(looksAhead);
      clearTimeout(this.rest);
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
    clearTimeout(this.rest);
    if (this.copies() && !this.isHeld) this.rest = setTimeout(() => this.settle(), REST);
  }

  /** Goes from a copy to the item that it repeats, unseen. */
  private settle(): void {
    this.row.scrollLeft = this.middleOf(this.copies() + this.place());
    if (this.turnEvery()) this.rest = setTimeout(() => void this.turn(), this.turnEvery());
  }

  private async turn(): Promise<void> {
    if (this.isInUse()) return this.settle();
    const [here, next] = [0, 1].map((step) => this.middleOf(this.copies() + this.place() + step));
    const way = { transform: ['none', `translateX(${here - next}px)`] };
    // Scrolling has no speed to set, and moves on the processor.
    this.turning = Array.from(this.row.children, (item) =>
      item.animate(way, { duration: this.turnTime(), easing: 'ease' }),
    );
    await Promise.all(this.turning.map((move) => move.finished));
    this.turning = [];
    this.row.scrollLeft = next;
  }

  /** Nothing moves away from under a hand, a mouse or the keyboard, nor where nobody looks or wants it. */
  private isInUse(): boolean {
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
