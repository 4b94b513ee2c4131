import { Injectable, signal } from '@angular/core';

/** Counts the saves that have ended after their form was left. An open list was then read too early to show them. */
@Injectable({ providedIn: 'root' })
export class LateSaves {
  private readonly saves = signal(0);
  readonly count = this.saves.asReadonly();

  add(): void {
    this.saves.update((count) => count + 1);
  }
}
