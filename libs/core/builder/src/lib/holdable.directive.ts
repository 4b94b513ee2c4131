import { DestroyRef, Directive, inject, output } from '@angular/core';

const TICK_MS = 100;

/** Reports how long a button is held down: by a pointer, or by the keys that press a button. */
@Directive({
  selector: '[holdable]',
  host: {
    '(pointerdown)': 'onHold($event)',
    '(pointerup)': 'onExit()',
    '(pointerleave)': 'onExit()',
    '(pointercancel)': 'onExit()',
    '(keydown.enter)': 'onHold($event)',
    '(keydown.space)': 'onHold($event)',
    '(keyup)': 'onExit()',
    '(blur)': 'onExit()',
    // Holding a finger down must neither open the context menu nor scroll the page.
    '(contextmenu)': '$event.preventDefault()',
    '[style.touch-action]': '"none"',
    '[style.user-select]': '"none"',
  },
})
export class HoldableDirective {
  /** Milliseconds held so far at every tick, and 0 once the hold has ended. */
  readonly holdTime = output<number>();

  private ticks?: ReturnType<typeof setInterval>;

  constructor() {
    inject(DestroyRef).onDestroy(() => clearInterval(this.ticks));
  }

  onHold(event: Event): void {
    // A key that stays down repeats itself; other mouse buttons have other uses.
    if (this.ticks || (event as PointerEvent).button > 0) return;
    let held = 0;
    this.ticks = setInterval(() => {
      this.holdTime.emit(held);
      held += TICK_MS;
    }, TICK_MS);
  }

  onExit(): void {
    if (!this.ticks) return;
    clearInterval(this.ticks);
    this.ticks = undefined;
    this.holdTime.emit(0);
  }
}
