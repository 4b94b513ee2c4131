/*
 * Lists the records of one type in pages, with search, filters, sorting and deletion. The type
 * gives the model, and an empty record of it gives the columns, from which filters and sort orders
 * follow. The user changes `search`, `chosen` and `sort`; the parameters of `records` read them,
 * so a change loads the list anew. The loaded records flow into `entries` for display and into
 * `sentKeys`, which limits the orders on offer.
 */
import { Component, computed, effect, inject, input, linkedSignal, untracked } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { CellComponent, firstOrder, FormSheetComponent, type Column } from '@qov/core/builder';
import type { AbstractModel } from '@qov/core/data';
import { BrevaneDataStore } from '@qov/core/services';
import { trashOutline } from 'ionicons/icons';
import { firstValueFrom } from 'rxjs';
import {
  Dialogs,
  Failures,
  LoadedComponent,
  MoreComponent,
  pagedList,
  pageVisits,
} from '@qov/themes/corvana/kit';
import { LateSaves } from './late-saves.service';
import { recordClass, workingActions } from './record-classes';
import { columnsOf, entryOf, hasInputs, kindsOf } from './record-columns';

/** The filters of a list, besides the search for any text. */
interface Filter {
  /**
   * The name under which the value is kept in `chosen` and sent to the server.
   */
  key: string;
  title: string;
  /** The possible values with their texts, for a select in place of a text field. */
  choices?: Record<string, string>;
  /** The text of the select's first entry, which stands for no choice. */
  prompt?: string;
  /**
   * Turns the entered text into the value to send; without it, the text is sent as it is.
   */
  written?(search: string): string;
}

/** Lists the records of any type, to open their forms from. */
@Component({
  selector: 'qov-records-page',
  imports: [
    CellComponent,
    FormSheetComponent,
    IonContent,
    IonHeader,
    IonIcon,
    IonToolbar,
    LoadedComponent,
    MoreComponent,
    RouterLink,
  ],
  templateUrl: './records.page.html',
  styleUrls: ['./record-head.css', './records.page.css'],
})
export class RecordsPage {
  readonly type = input.required<string>();

  private readonly store = inject(BrevaneDataStore);
  private readonly dialogs = inject(Dialogs);
  private readonly failures = inject(Failures);
  private readonly model = computed(() => recordClass(this.store, this.type()));
  /** An empty record, from which the columns, the attributes and the form of its class are read. */
  private readonly pattern = computed(() => this.store.createRecord(this.model()));

  protected readonly icons = { trashOutline };
  protected readonly objectKeys = Object.keys;
  protected readonly actions = computed(() => workingActions(this.model()));
  /**
   * Adding also needs something to ask the user: a subclass to pick or a field to fill in.
   */
  protected readonly canAdd = computed(() => {
    const isAsked = kindsOf(this.model()).length > 0 || hasInputs(this.pattern().getForm());
    return this.actions().add && isAsked;
  });

  private readonly columns = computed(() => columnsOf(this.pattern()));
  protected readonly filters = computed(() => this.columns().flatMap(filterOf));
  /** The columns that the server's records contain: it refuses to sort by others. */
  private readonly sentKeys = linkedSignal<{ type: string; records: AbstractModel[] }, string[]>({
    // The type travels with the records, so that the computation can tell an empty result from a
    // change of type.
    source: () => ({ type: this.type(), records: this.records.value() ?? [] }),
    computation: ({ type, records }, before) => {
      // A search without results says nothing about the columns, so the keys known for this type
      // stay; otherwise the sort orders would vanish. Another type starts with none.
      if (!records.length) return before?.source.type === type ? before.value : [];
      const keys = this.columns().map(({ key }) => key);
      // One record with the attribute is enough. Null counts as sent, undefined doesn't.
      return keys.filter((key) => records.some((record) => record[key as keyof AbstractModel] !== undefined));
    },
  });
  /**
   * A column `name` titled "Nome" gives two orders, `name` and `-name`. Until the first records of
   * a type arrive there are none, because `sentKeys` is empty.
   */
  protected readonly orders = computed(() => {
    const attributes = this.pattern().getAttributeMetada();
    return this.columns()
      .filter(({ key, sort }) => sort !== false && attributes.has(key) && this.sentKeys().includes(key))
      .flatMap(({ key, title }) => [
        { sort: key, text: `${title}, crescente` },
        { sort: `-${key}`, text: `${title}, decrescente` },
      ]);
  });

  /** The search text; empty again when the page shows another type. */
  protected readonly search = linkedSignal({ source: this.type, computation: () => '' });
  protected readonly chosen = linkedSignal<string, Record<string, string>>({
    source: this.type,
    computation: () => ({}),
  });
  /**
   * Can be set by the user, and returns to the first order when the columns change.
   */
  protected readonly sort = linkedSignal(() => firstOrder(this.columns()));
  /**
   * A filter set back to its empty entry keeps its key in `chosen`, so only values with text
   * count.
   */
  protected readonly chosenCount = computed(() => Object.values(this.chosen()).filter(Boolean).length);
  protected readonly isNarrowed = computed(() => Boolean(this.search() || this.chosenCount()));

  /**
   * The class's own filters are spread first, so a user's choice for the same key replaces them.
   */
  protected readonly records = pagedList({
    params: () => ({
      model: this.model(),
      search: this.search() || null,
      sort: this.sort() || null,
      filter: {
        ...(this.model().smartTableOptions?.filters as Record<string, string>),
        ...Object.fromEntries(
          this.filters().flatMap(({ key, written }) => {
            // No choice adds no pair, which leaves the key out of the request.
            const value = this.chosen()[key];
            return value ? [[key, written ? written(value) : value]] : [];
          }),
        ),
      },
    }),
    read: (number, { model, ...query }) => {
      const { include, query_fields: fields } = model;
      return this.store.findAll(model, { include, fields, ...query, page: { size: 50, number } });
    },
  });
  protected readonly entries = computed(() =>
    this.records.value().map((record) => ({ record, ...entryOf(record, this.columns()) })),
  );

  constructor() {
    document.getElementById('main-loading')?.remove();
    const visits = pageVisits();
    const { count: lateSaves } = inject(LateSaves);
    const changes = computed(() => visits() + lateSaves());
    // The sum at creation, which the first read covers. If it is 2 and a late save makes it 3, the
    // effect reads the list again; its first run, at 2, does nothing.
    const known = changes();
    effect(() => {
      // `untracked` keeps signals read by `refresh` from becoming triggers of this effect, which
      // could then set itself off.
      if (changes() > known) untracked(() => void this.records.refresh());
    });
  }

  /**
   * Builds a new object, because a signal compares by identity and would miss a change inside the
   * old one.
   */
  protected narrow(key: string, value: string): void {
    this.chosen.update((chosen) => ({ ...chosen, [key]: value }));
  }

  /**
   * The sort order stays, since it hides no records.
   */
  protected showAll(): void {
    this.search.set('');
    this.chosen.set({});
  }

  protected async remove(record: AbstractModel, title: string): Promise<void> {
    if (!(await this.dialogs.ask('Excluir registro?', title, { yes: 'Excluir', no: 'Cancelar' }))) return;
    try {
      await firstValueFrom(this.store.deleteRecord(record.ownClass, record.id));
      // Runs only after the server has deleted the record. The comparison is by identity, so
      // `record` must be the object from the list, as `entries` hands it out.
      this.records.update((records) => records.filter((other) => other !== record));
    } catch (failure) {
      await this.failures.tell(failure);
    }
  }
}

/**
 * Gives an array of one filter or none, so that `flatMap` drops the columns without a filter.
 */
function filterOf({ key, title, filter }: Column): Filter[] {
  if (!filter) return [];
  if (filter === 'checkbox') return [{ key, title, choices: { true: 'Sim', false: 'Não' } }];
  // Any other string is the key to filter by, which may differ from the column's own. The test for
  // `checkbox` must come earlier, or that word would be taken for a key.
  if (typeof filter === 'string') return [{ key: filter, title }];
  // The column's title comes first, so a title in the filter itself wins.
  if ('choices' in filter) return [{ title, ...filter }];
  // The arrow function calls `value` on its own object, which keeps `this` intact there.
  return [{ key: filter.key, title, written: (search) => filter.value(search) }];
}
