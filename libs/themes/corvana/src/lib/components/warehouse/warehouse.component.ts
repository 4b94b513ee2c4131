/*
 * Loads the active warehouses once, when the component is created, and lays them out as a grid of
 * cards. The request feeds a signal that the template reads, and two grey placeholder cards stand
 * in while that signal is undefined. The failure flag goes both to the request's pipeline and to
 * the surrounding awaited list.
 */
import { Component, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { BrPhonePipe } from '@qov/core/pipes';
import { BrevaneDataStore, untilAnswered } from '@qov/core/services';
import { WarehouseModel } from '@qov/plugins/store';
import { map } from 'rxjs';
import { AwaitedListComponent } from '../awaited-list/awaited-list.component';

/** The chain's stores with their addresses and phone numbers, for content pages. */
@Component({
  selector: 'qov-warehouse',
  imports: [AwaitedListComponent, BrPhonePipe],
  template: `
    <qov-awaited-list [isFailing]="isFailing()">
      <div class="stores">
        @for (warehouse of warehouses(); track warehouse.id) {
          <article class="card">
            <h2>{{ warehouse.name }}</h2>
            <h3>{{ warehouse.complete_address }}</h3>
            @if (warehouse.phone_one) {
              <p>{{ warehouse.phone_one | brPhone }}</p>
            }
            <p class="muted">{{ warehouse.description }}</p>
          </article>
        }
        @if (!warehouses()) {
          @for (placeholder of [1, 2]; track placeholder) {
            <div class="card" aria-hidden="true">
              <i class="bone" style="width: 50%; height: 20px"></i>
              <i class="bone" style="width: 85%"></i>
              <i class="bone" style="width: 35%"></i>
            </div>
          }
        }
      </div>
    </qov-awaited-list>
  `,
  styles: `
    :host {
      display: block;
    }
    .stores {
      display: grid;
      grid-template-columns: repeat(auto-fill, minmax(min(100%, 300px), 1fr));
      gap: var(--qov-space-3);
      padding: var(--qov-space-3) var(--qov-space-4);
    }
    .card {
      display: grid;
      gap: var(--qov-space-1);
      padding: var(--qov-space-4);
    }
    h2 {
      font-size: var(--qov-text-l);
    }
    h3 {
      font-size: var(--qov-text-m);
      font-weight: 500;
    }
  `,
})
export class WarehouseComponent {
  /**
   * Must stay above `warehouses`: fields are initialised in order, and that initialiser already
   * passes this signal on.
   */
  protected readonly isFailing = signal(false);
  /**
   * toSignal subscribes at once and unsubscribes when the component is destroyed. Its value is
   * undefined until models arrive, and that alone brings up the placeholders: an empty array is
   * truthy, so a chain without active stores gives an empty grid.
   */
  protected readonly warehouses = toSignal(
    inject(BrevaneDataStore)
      .findAll(WarehouseModel, { filter: { is_active: true } })
      .pipe(
        untilAnswered(undefined, this.isFailing),
        map((result) => result.getModels()),
      ),
  );
}
