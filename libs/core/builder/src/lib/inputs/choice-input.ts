import { computed, Directive, effect, inject, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { modelOfField, type AbstractModel, type ModelClass, type Query } from '@qov/core/data';
import { BrevaneDataStore } from '@qov/core/services';
import { finalize, throwError, type Observable } from 'rxjs';
import type { BuilderFormFieldConfig } from '../field-config';
import { idOf, PickedInput } from './picked-input';
import { offer } from './picked-records';

export interface Choice {
  id: unknown;
  name: string;
  /** The record behind the choice, if it was read from the server. */
  record?: AbstractModel;
}

const NONE: Choice[] = [];

/** An input that offers the records of its field's `model` or, without one, the field's `options`. */
@Directive()
export abstract class ChoiceInput extends PickedInput {
  protected readonly store = inject(BrevaneDataStore);

  /** Whether more pages of the list are still being read. */
  protected readonly isGrowing = signal(false);
  protected readonly records = rxResource({
    params: () => (this.config().model ? this.config() : undefined),
    stream: ({ params }) => {
      this.isGrowing.set(true);
      return this.readRecords(params).pipe(finalize(() => this.isGrowing.set(false)));
    },
  });
  protected readonly choices = computed<Choice[]>(() => {
    const { model, options } = this.config();
    if (!model) return Array.isArray(options) ? (options as Choice[]) : NONE;
    const records = this.records.hasValue() ? this.records.value() : [];
    return records.map((record) => ({ id: record.id, name: record.toString(), record }));
  });

  protected readonly isWaiting = computed(() => this.records.isLoading() && !this.records.hasValue());

  constructor() {
    super();
    effect(() => offer(this.control(), () => this.choices().flatMap(({ record }) => record ?? [])));
  }

  private readRecords(field: BuilderFormFieldConfig): Observable<AbstractModel[]> {
    const model = modelOfField(this.store, field);
    if (!model) return throwError(() => new Error(`No records of the type "${String(field.model)}"`));
    return this.read(model, {
      filter: field.options as Query['filter'],
      page: { size: 50 },
      include: field.options_include,
    });
  }

  /** The list grows with every page that arrives. */
  protected read(model: ModelClass, query: Query): Observable<AbstractModel[]> {
    return this.store.findAllPages(model, query);
  }
}

/** Whether a choice is the one that a form holds. The server writes some numbers as texts. */
export const isChosen = (choice: Choice, held: unknown): boolean =>
  held !== null && held !== undefined && String(choice.id) === String(idOf(held));
