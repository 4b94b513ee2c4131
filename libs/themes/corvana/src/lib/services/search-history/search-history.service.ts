import { Injectable, signal } from '@angular/core';
import { phoneStorage } from '@qov/core/data';
import { Subject } from 'rxjs';

const STORAGE_KEY = 'historySearch';

/** The customer's latest searches, newest first. Stored on the phone until the sign-out. */
@Injectable({ providedIn: 'root' })
export class CorvanaSearchService {
  readonly storeLimit = 4;
  readonly localStorageSeparator = '_;_';

  private readonly searches = signal(0);

  /** Read from the storage each time: a sign-out may have cleared it since. */
  get history(): string[] {
    this.searches();
    return this.read();
  }

  addSearchHistory(search: string): void {
    const others = this.read().filter((entry) => entry !== search);
    const latest = [search, ...others].slice(0, this.storeLimit);
    phoneStorage.set(STORAGE_KEY, latest.join(this.localStorageSeparator));
    this.searches.update((count) => count + 1);
  }

  private read(): string[] {
    const stored = phoneStorage.get(STORAGE_KEY);
    return stored ? stored.split(this.localStorageSeparator) : [];
  }

  // This app doesn't use the members below.

  private readonly openings = new Subject<true>();
  readonly openSearch = this.openings.asObservable();

  onOpenSearch(): void {
    this.openings.next(true);
  }
}
