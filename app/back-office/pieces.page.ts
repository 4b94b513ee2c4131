/*
 * Puts the theme's parts on one page with fixed sample values and prints what the interactive ones
 * report. The switch writes `unit`, the search field writes `typed`, and the injected
 * `SearchService` feeds `searched`; the template shows all three as text. The action buttons have
 * no handlers and stand there for their looks.
 */
import { Component, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { SearchService, ThemeModule } from '@qov/core/admin';

/** Shows the buttons, fields, tabs and pipes of the back office's theme, as an example and for tests. */
@Component({
  selector: 'qov-office-pieces-page',
  imports: [ThemeModule],
  template: `
    <h1>{{ 'PIECES' | capitalize }}</h1>
    <p class="form-group">Searched for: {{ searched() ?? 'nothing' }}</p>

    <section class="card">
      <h2 class="card-header">Buttons</h2>
      <div class="action-bar">
        <button type="button" class="btn">Save</button>
        <button type="button" class="btn btn-outline">Cancel</button>
        <button type="button" class="btn btn-danger" title="Cannot be undone">Remove</button>
        <qov-theme-switcher />
      </div>
    </section>

    <section class="card">
      <h2 class="card-header">Fields</h2>
      <div class="form-group">
        <label for="name">Name</label>
        <input id="name" class="form-control" value="Café Torrado" />
      </div>
      <div class="form-group">
        <label for="category">Category</label>
        <select id="category" class="form-control">
          <option>Mercearia</option>
        </select>
      </div>
      <label class="form-check"><input type="checkbox" class="form-check-input" checked /> Active</label>
      <qov-two-value-switch
        [first]="{ value: 'kg', label: 'Kilograms' }"
        [second]="{ value: 'un', label: 'Units' }"
        [(value)]="unit"
      />
      <p class="form-group">Sold by {{ unit() }}</p>
      <qov-search-input (search)="typed.set($event)" />
      <p>Typed: {{ typed() }}</p>
    </section>

    <section class="card">
      <h2 class="card-header">States</h2>
      <p class="alert alert-success">{{ 3 | plural: 'order' }} saved in {{ 75 | timing }}</p>
      <p class="alert alert-danger">{{ 1 | plural: 'order' }} refused</p>
      <progress aria-label="Upload" max="100" [value]="62.4 | round"></progress>
    </section>

    <section class="card">
      <qov-tab-set>
        <qov-tab title="Today">Twelve orders</qov-tab>
        <qov-tab title="Yesterday">Thirty orders</qov-tab>
      </qov-tab-set>
    </section>
  `,
})
export class OfficePiecesPage {
  /**
   * Bound both ways to the switch. It holds the `value` of a side, not its label, so choosing
   * Units makes the text read "Sold by un".
   */
  protected readonly unit = signal('kg');
  /**
   * Takes over whatever the field's `search` event emits last, and stays empty until then.
   */
  protected readonly typed = signal('');
  /**
   * Undefined until the service emits, which the template shows as "nothing"; an empty text is not
   * replaced, because `??` tests only for null and undefined. The subscription ends with the page.
   */
  protected readonly searched = toSignal(inject(SearchService).searched);
}
