import { effect, inject, Injectable } from '@angular/core';

/** Milliseconds until a text is removed again. Screen readers would otherwise find it here and in the page. */
const TEXT_LIFETIME_MS = 10_000;

/** The live region for `announce`. It always exists, since screen readers only tell changes in an existing one. */
@Injectable({ providedIn: 'root' })
export class LiveRegion {
  private readonly region = document.createElement('p');

  constructor() {
    this.region.role = 'status';
    this.region.className = 'visually-hidden';
    document.body.append(this.region);
  }

  /** Returns a function that removes the text. */
  say(text: string): () => void {
    const words = document.createTextNode(text);
    this.region.replaceChildren(words);
    setTimeout(() => words.remove(), TEXT_LIFETIME_MS);
    return () => words.remove();
  }
}

/** Makes screen readers announce a component's text when it appears and whenever it changes. */
export function announce(text: () => string | undefined): void {
  const region = inject(LiveRegion);
  effect((onCleanup) => {
    const words = text();
    if (words) onCleanup(region.say(words));
  });
}
