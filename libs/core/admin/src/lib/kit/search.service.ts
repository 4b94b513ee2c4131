import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';

/** Passes search terms from the dialog to the screen that searches. */
@Injectable({ providedIn: 'root' })
export class SearchService {
  private readonly terms = new Subject<string>();
  readonly searched = this.terms.asObservable();

  search(term: string): void {
    this.terms.next(term);
  }
}
