import { Component, computed, inject, signal } from '@angular/core';
import { modelOfField, type AbstractForm, type AbstractModel } from '@qov/core/data';
import { BrevaneDataStore } from '@qov/core/services';
import { BehaviorSubject } from 'rxjs';
import { ModelPaginatorComponent } from '../../model-paginator/model-paginator.component';
import type {
  ModelPaginatorControls,
  PaginatorOptions,
} from '../../model-paginator/model-paginator.controls';
import { BuilderInput } from '../builder-input';
import { readOwnList } from '../own-list';
import { ReadAgainComponent } from '../read-again.component';

const RECORDS_AT_ONCE = 12;

/** Checkboxes for the records that may belong to a record's list, page by page. */
@Component({
  selector: 'qov-form-relationship-checkbox',
  imports: [ModelPaginatorComponent, ReadAgainComponent],
  templateUrl: './relationship-checkbox.component.html',
  styleUrl: './relationship-checkbox.component.css',
})
export class BuilderFormRelationshipCheckboxOptionsComponent extends BuilderInput {
  private readonly store = inject(BrevaneDataStore);

  protected readonly ownList = readOwnList(this.group, this.config);
  protected readonly paging = signal<ModelPaginatorControls | undefined>(undefined);
  protected readonly text = signal('');
  protected readonly search = new BehaviorSubject<string | null>('');

  protected readonly isFirstPageComing = computed(() => {
    const paging = this.paging();
    return !!paging?.isLoading() && !paging.getEntries().length;
  });
  protected readonly bones = Array.from({ length: RECORDS_AT_ONCE }, (_, at) => at);

  protected readonly paginatorOptions = computed<PaginatorOptions>(() => {
    const field = this.config();
    return {
      pageSize: RECORDS_AT_ONCE,
      modelToPaginate: modelOfField(this.store, field),
      useDatastore: this.store,
      options: field.options as PaginatorOptions['options'],
    };
  });

  private get form(): AbstractForm {
    return this.group() as AbstractForm;
  }

  modelPaginatorControlsGetter(controls: ModelPaginatorControls): void {
    this.paging.set(controls);
  }

  startSearch(): void {
    this.search.next(this.text());
  }

  clearSearch(): void {
    this.text.set('');
    this.search.next(null);
  }

  protected isTicked(record: AbstractModel): boolean {
    // Read for its dependency: the form's rows are no signal, but the control's value is.
    this.value();
    return this.form.doesEntityHasRelationship(this.config().name!, record);
  }

  protected tick(event: Event, record: AbstractModel): void {
    this.control().markAsDirty();
    this.form.checkboxRelationListener(event, this.config().name!, record);
  }

  protected nameOf(record: AbstractModel): string {
    return (record as { name?: string }).name || record.toString();
  }
}
