import { DOCUMENT, inject, Injectable, signal } from '@angular/core';
import { Router, type Resolve } from '@angular/router';
import { of, type Observable } from 'rxjs';
import { Dialogs } from './kit';

/** The longest time that the first screen gets to load its records and pictures, once its code has arrived. */
const FIRST_SCREEN_MS = 2000;
const CHECK_MS = 40;
const FADE_MS = 300;

/** Pictures, what stands in the place of content that is loading, and pages that Ionic is opening. */
const PARTS =
  'img, .bone, ion-skeleton-text, ion-spinner, .ion-page-invisible, ' +
  '.ion-page:not(.ion-page-hidden) ~ .ion-page:not(.ion-page-hidden)';

/** Removes the loading block of index.html once the first screen is complete. */
@Injectable({ providedIn: 'root' })
export class CorvanaResolver implements Resolve<boolean> {
  private readonly document = inject(DOCUMENT);
  private readonly router = inject(Router);
  private readonly dialogs = inject(Dialogs);
  private readonly isCovered = signal(Boolean(this.findBlock()));

  /** Whether the loading block still covers the first screen. */
  readonly isLoadingShown = this.isCovered.asReadonly();

  /** How many decisions may still replace the first screen by another one. */
  private undecided = 0;

  /** Keeps the loading block until the decision is made, but not beyond `FIRST_SCREEN_MS`. */
  async holdFor(decision: Promise<unknown>): Promise<void> {
    this.undecided++;
    await decision;
    this.undecided--;
  }

  resolve(): Observable<boolean> {
    const loading = this.findBlock();
    if (loading) {
      let opened = performance.now();
      const checks = setInterval(() => {
        // The code is still on its way, or another screen follows.
        if (this.router.currentNavigation()) opened = performance.now();
        if (performance.now() - opened < FIRST_SCREEN_MS && !this.isComplete()) return;
        clearInterval(checks);
        loading.classList.add('fadeOut');
        setTimeout(() => {
          loading.remove();
          this.isCovered.set(false);
        }, FADE_MS);
      }, CHECK_MS);
    }
    return of(true);
  }

  private findBlock(): HTMLElement | null {
    return this.document.getElementById('main-loading');
  }

  /** Whether the screen has its content and its pictures, as far as they are in sight, and no other one follows. */
  private isComplete(): boolean {
    if (this.undecided || this.router.currentNavigation() || this.dialogs.isAboutToAsk) return false;
    const contents = [...this.document.querySelectorAll('ion-content')];
    const parts = [...this.document.querySelectorAll(PARTS)];
    return (
      contents.some((content) => content.textContent?.trim() && isInSight(content)) &&
      // Only pictures have `complete`, which is true for failed ones too.
      !parts.some((part) => !(part as HTMLImageElement).complete && isInSight(part))
    );
  }
}

function isInSight(element: Element): boolean {
  // Asked first, since the position of an element that the browser skips would make it lay out the element. Safari has
  // this method since 17.4.
  if (element.checkVisibility?.({ contentVisibilityAuto: true }) === false) return false;
  const { top, bottom, left, right } = element.getBoundingClientRect();
  return bottom > Math.max(top, 0) && right > 0 && top < innerHeight && left < innerWidth;
}
