import { DOCUMENT, inject, Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';

export type LayoutDirection = 'ltr' | 'rtl';

/** The side on which the admin layout starts. */
@Injectable({ providedIn: 'root' })
export class LayoutDirectionService {
  private readonly document = inject(DOCUMENT);
  private readonly direction = new BehaviorSubject<LayoutDirection>(
    this.document.dir === 'rtl' ? 'rtl' : 'ltr',
  );

  /** The direction as it is, then every change. */
  readonly changes = this.direction.asObservable();

  setDirection(direction: LayoutDirection): void {
    this.document.dir = direction;
    this.direction.next(direction);
  }
}
