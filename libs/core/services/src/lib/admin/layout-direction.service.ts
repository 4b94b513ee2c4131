import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';

export type LayoutDirection = 'ltr' | 'rtl';

/** The text direction of the admin layout. Other screens of the document keep theirs. */
@Injectable({ providedIn: 'root' })
export class LayoutDirectionService {
  private readonly direction = new BehaviorSubject<LayoutDirection>('ltr');

  /** The direction as it is, then every change. */
  readonly changes = this.direction.asObservable();

  setDirection(direction: LayoutDirection): void {
    this.direction.next(direction);
  }
}
