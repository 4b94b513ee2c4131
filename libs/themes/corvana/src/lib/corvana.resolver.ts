import { DOCUMENT, inject, Injectable, signal } from '@angular/core';
import type { Resolve } from '@angular/router';
import { of, type Observable } from 'rxjs';

const FIRST_SCREEN_MS = 2000;
const FADE_MS = 300;

/** Removes the loading block of index.html once the first screen has had time to draw. */
@Injectable({ providedIn: 'root' })
export class CorvanaResolver implements Resolve<boolean> {
  private readonly document = inject(DOCUMENT);
  private readonly isCovered = signal(Boolean(this.findBlock()));

  /** Whether the loading block still covers the first screen. */
  readonly isLoadingShown = this.isCovered.asReadonly();

  resolve(): Observable<boolean> {
    const loading = this.findBlock();
    if (loading) {
      setTimeout(() => {
        loading.classList.add('fadeOut');
        setTimeout(() => {
          loading.remove();
          this.isCovered.set(false);
        }, FADE_MS);
      }, FIRST_SCREEN_MS);
    }
    return of(true);
  }

  private findBlock(): HTMLElement | null {
    return this.document.getElementById('main-loading');
  }
}
