/*
 * Shows the records of one type in a table, with links to add and open them and a button to delete
 * them. The `type` input is resolved to a model class, and that class supplies the columns, the
 * allowed actions and the options of the request. The records are read through the store page by
 * page into one list, which the template draws and from which a deleted record is taken without
 * reading again. The class, actions and columns are computed signals, so they follow when `type`
 * changes.
 */
import { Component, computed, inject, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { listOf, type AbstractModel, type SmartTableColumn } from '@qov/core/data';
import { BrevaneDataStore } from '@qov/core/services';
import { firstValueFrom } from 'rxjs';
import { Failures, LoadedComponent, MoreComponent, pagedList } from '../../libs/themes/corvana/src/lib/kit';
import { recordClass } from './record-classes';

/**
 * A table column together with the record property that it reads. The template also tracks the
 * columns by this key.
 */
interface Column extends SmartTableColumn {
  key: string;
}

/** What a class without a list of its own calls its records. */
const TEXT = { title: 'Nome', valuePrepareFunction: (_cell: unknown, record: unknown) => String(record) };

/** Lists the records of any type, to open their forms from. */
@Component({
  selector: 'qov-records-page',
  imports: [IonContent, IonHeader, IonToolbar, LoadedComponent, MoreComponent, RouterLink],
  template: `
    <ion-header>
      <ion-toolbar
        ><h1>{{ type() }}</h1></ion-toolbar
      >
    </ion-header>
    <ion-content>
      @if (actions().add) {
        <p><a [routerLink]="['/test/records', type(), 'new']">Novo</a></p>
      }
      <qov-loaded [of]="records" empty="Nenhum registro">
        <ng-template #bones><p>…</p></ng-template>
        <ng-template #content>
          <div class="frame">
            <table>
              <tr>
                @for (column of columns(); track column.key) {
                  <th scope="col">{{ column.title }}</th>
                }
                <td></td>
              </tr>
              @for (record of records.value(); track record.id) {
                <tr>
                  @for (column of columns(); track column.key) {
                    @if (column.type === 'html') {
                      <td [innerHTML]="cell(record, column)"></td>
                    } @else {
                      <td>{{ cell(record, column) }}</td>
                    }
                  }
                  <td>
                    @if (actions().edit) {
                      <a [routerLink]="['/test/records', type(), record.id]">Abrir</a>
                    }
                    @if (actions().delete) {
                      <button type="button" (click)="remove(record)">Excluir</button>
                    }
                  </td>
                </tr>
              }
            </table>
          </div>
          <qov-more [of]="records" />
        </ng-template>
      </qov-loaded>
    </ion-content>
  `,
  styles: `
    p,
    .frame {
      margin: var(--qov-space-3) var(--qov-space-4);
      overflow-x: auto;
    }
    th,
    td {
      padding: var(--qov-space-2) var(--qov-space-4) var(--qov-space-2) 0;
      text-align: start;
      white-space: nowrap;
    }
    td button {
      margin-inline-start: var(--qov-space-3);
    }
  `,
})
export class RecordsPage {
  readonly type = input.required<string>();

  private readonly store = inject(BrevaneDataStore);
  private readonly failures = inject(Failures);
  private readonly model = computed(() => recordClass(this.store, this.type()));

  /**
   * An action is allowed unless the class says otherwise: `actions: { delete: false }` leaves add
   * and edit true. The class's own settings have to be spread last to win, and spreading undefined
   * changes nothing.
   */
  protected readonly actions = computed(() => ({
    add: true,
    edit: true,
    delete: true,
    ...this.model().smartTableOptions?.actions,
  }));
  protected readonly columns = computed<Column[]>(() => {
    const { columns } = this.model().smartTableOptions ?? listOf({ id: 'ID', text: TEXT });
    // The columns come as an object, so its keys become the `key` of each column, in the order in
    // which the class wrote them.
    return Object.entries(columns).map(([key, column]) => ({ key, ...column }));
  });

  protected readonly records = pagedList({
    read: (page) => {
      const { include, query_fields } = this.model();
      return this.store.findAll(this.model(), {
        include,
        fields: query_fields,
        page: { size: 50, number: page },
      });
    },
  });

  constructor() {
    document.getElementById('main-loading')?.remove();
  }

  /**
   * The prepare function gets the raw value and the whole record. The fallback column `text`
   * relies on the second: it ignores the value, so the record needs no property of that name.
   */
  protected cell(record: AbstractModel, { key, valuePrepareFunction }: Column): unknown {
    const value = (record as unknown as Record<string, unknown>)[key];
    return valuePrepareFunction ? valuePrepareFunction(value, record) : value;
  }

  protected async remove(record: AbstractModel): Promise<void> {
    try {
      // The record's own class is sent, not the class of the page. The store's observable has to
      // emit once, as firstValueFrom rejects if it completes without a value.
      await firstValueFrom(this.store.deleteRecord(record.ownClass, record.id));
      // Reached only after the deletion succeeded, so a failed one leaves the row in place. Rows
      // are compared by identity, which takes out exactly the object that was clicked.
      this.records.update((records) => records.filter((other) => other !== record));
    } catch (failure) {
      await this.failures.tell(failure);
    }
  }
}
