import { DOCUMENT, inject, Injectable } from '@angular/core';
import type { Resolve } from '@angular/router';
import { of, type Observable } from 'rxjs';

const FIRST_SCREEN = 2000;
const FADE = 300;

/** Lifts the page's loading block once the first screen has had time to draw itself. */
@Injectable({ providedIn: 'root' })
export class CorvanaResolver implements Resolve<boolean> {
  private readonly document = inject(DOCUMENT);

  resolve(): Observable<boolean> {
    const loading = this.document.getElementById('main-loading');
    if (loading) {
      setTimeout(() => {
        loading.classList.add('fadeOut');
        setTimeout(() => loading.remove(), FADE);
      }, FIRST_SCREEN);
    }
    return of(true);
  }
}
