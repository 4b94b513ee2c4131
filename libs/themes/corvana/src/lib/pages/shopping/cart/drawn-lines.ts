import { effect, signal, type ElementRef, type Signal } from '@angular/core';
import { whenIdle } from '@qov/core/services';

/** The number of lines that are drawn first, all at once: as many as a phone shows. */
const AT_ONCE = 5;

/**
 * The `id` attributes of the list items whose cards the page may draw by now: first `AT_ONCE` cards together, then
 * one at a time whenever the browser is idle. Those in sight come first. A full cart thus doesn't block the screen.
 */
export function drawnLines(lines: Signal<readonly ElementRef<HTMLElement>[]>): Signal<ReadonlySet<string>> {
  const drawn = signal<ReadonlySet<string>>(new Set());
  const waitingLines = () =>
    lines()
      .map(({ nativeElement }) => nativeElement)
      .filter(({ id }) => !drawn().has(id));
  const drawMore = () => {
    const waiting = waitingLines();
    const next = [...waiting.filter(isInSight), ...waiting].slice(0, drawn().size ? 1 : AT_ONCE);
    drawn.update((ids) => new Set([...ids, ...next.map(({ id }) => id)]));
  };
  effect((onCleanup) => {
    if (waitingLines().length) onCleanup(whenIdle(drawMore, { atLatest: 100 }));
  });
  return drawn.asReadonly();
}

function isInSight(line: HTMLElement): boolean {
  const { top, bottom } = line.getBoundingClientRect();
  return bottom > 0 && top < innerHeight;
}
