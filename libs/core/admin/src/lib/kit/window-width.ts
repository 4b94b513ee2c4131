import type { Signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { fromEvent, map } from 'rxjs';

/** Whether the window is narrower than `width`: a signal that follows its size. */
export function isNarrowerThan(width: `${number}${'px' | 'rem'}`): Signal<boolean> {
  const query = matchMedia(`(width < ${width})`);
  return toSignal(fromEvent(query, 'change').pipe(map(() => query.matches)), { initialValue: query.matches });
}
