import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';

export type LayoutDirection = 'ltr' | 'rtl';

/** The side on which the admin layout starts. The layout alone follows: other screens of the document stay. */
@Injectable({ providedIn: 'root' })
export class LayoutDirectionService {
  private readonly direction = new BehaviorSubject<LayoutDirection>('ltr');

  /** The direction as it is, then every change. */
  readonly changes = this.direction.asObservable();

  setDirection(direction: LayoutDirection): void {
    this.direction.next(direction);
  }
}
