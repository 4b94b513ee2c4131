/*
 * Opens a native dialog and hands the typed term to `SearchService`. On submit the handler reads
 * the term first; then `method="dialog"` closes the dialog without a request, and `close` empties
 * the field. Closing it in another way empties the field too, but searches for nothing.
 */
import { Component, inject, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { searchOutline } from 'ionicons/icons';
import { SearchService } from './search.service';

/** A button that opens a search dialog over the page. */
@Component({
  selector: 'qov-search',
  imports: [IonIcon],
  template: `
    <button type="button" class="icon-button" aria-label="Search" (click)="open(window)">
      <ion-icon [icon]="icons.searchOutline" />
    </button>
    <dialog #window closedby="any" aria-label="Search" (close)="term.value = ''">
      <form method="dialog" role="search" (submit)="searches.search(term.value)">
        <input #term type="search" class="form-control" aria-label="Search" placeholder="Search..." />
        <button class="btn">Search</button>
      </form>
    </dialog>
  `,
})
export class SearchComponent {
  readonly opened = output();

  protected readonly searches = inject(SearchService);

  protected readonly icons = { searchOutline };

  /**
   * `window` is the dialog from the template, not the global object.
   */
  protected open(window: HTMLDialogElement): void {
    window.showModal();
    this.opened.emit();
  }
}
