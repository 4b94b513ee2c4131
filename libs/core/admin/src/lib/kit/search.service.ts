import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';

/** Hands what is searched for to the screen that knows where to look. */
@Injectable({ providedIn: 'root' })
export class SearchService {
  private readonly terms = new Subject<string>();
  readonly searched = this.terms.asObservable();

  search(term: string): void {
    this.terms.next(term);
  }
}
