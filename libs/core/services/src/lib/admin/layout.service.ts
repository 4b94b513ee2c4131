import { Injectable } from '@angular/core';
import { delay, share, Subject, type Observable } from 'rxjs';

/** Tells that the admin layout changed its size, as when its menu opens. */
@Injectable({ providedIn: 'root' })
export class LayoutService {
  private readonly layoutSize$ = new Subject<void>();

  changeLayoutSize(): void {
    this.layoutSize$.next();
  }

  // This app doesn't use the members below.

  /** Late enough for the layout to have taken its new size. */
  private readonly settled = this.layoutSize$.pipe(delay(1), share());

  onChangeLayoutSize(): Observable<void> {
    return this.settled;
  }
}
