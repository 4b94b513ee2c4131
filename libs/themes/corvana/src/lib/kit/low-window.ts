import type { Signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { fromEvent, map } from 'rxjs';

/**
 * Whether the window has no height for more than a header's first line, as on a desktop at 400 % zoom: what else
 * stands in the header then scrolls with the page.
 */
export function isLowWindow(): Signal<boolean> {
  const query = matchMedia('(height < 330px)');
  return toSignal(fromEvent(query, 'change').pipe(map(() => query.matches)), { initialValue: query.matches });
}
