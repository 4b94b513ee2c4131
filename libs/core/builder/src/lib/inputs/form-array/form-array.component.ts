import { Dialog } from '@angular/cdk/dialog';
import { OVERLAY_DEFAULT_CONFIG } from '@angular/cdk/overlay';
import { Component, computed, DestroyRef, inject, signal, type OnInit } from '@angular/core';
import { rxResource, takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { FormArray } from '@angular/forms';
import { NavigationEnd, Router } from '@angular/router';
import { IonIcon } from '@ionic/angular/ion-icon';
import {
  type AbstractForm,
  AbstractModel,
  actionsOf,
  modelOfField,
  type ModelClass,
  whyFailed,
} from '@qov/core/data';
import type { FieldOptions } from '@qov/core/decorator';
import { BrevaneDataStore } from '@qov/core/services';
import { addOutline, createOutline, trashOutline } from 'ionicons/icons';
import { filter, map, switchMap, take, type Observable, type Subscription } from 'rxjs';
import { follow } from '../../control-changes';
import { CellComponent, columnsIn, type Column } from '../../cell.component';
import { ScaffoldFieldDirective } from '../../scaffold-field.directive';
import { afterSaves } from '../after-saves';
import { BuilderInput } from '../builder-input';
import { Toaster } from '../button-admin/toaster.service';
import { isToMany } from '../own-list';
import { ReadAgainComponent } from '../read-again.component';
import { openRow } from './row-window.component';
import { TableView } from './table-view';

type Values = Record<string, unknown>;

/** A row of the table. Records that a query found have no form in the form array. */
interface Row {
  key: object;
  /** Absent where the list is an attribute of plain values. */
  record?: AbstractModel;
  form?: AbstractForm;
  /** The record or, without one, the form's values: the cells show their members. */
  values: object;
}

/**
 * A list of records as a table. Each is edited in a dialog or, if it is stored and the field has a `scaffold_url`, on
 * a screen of its own. With the `smart_table_mode` "inline", the cells themselves are inputs.
 */
@Component({
  selector: 'qov-form-array',
  imports: [CellComponent, IonIcon, ReadAgainComponent, ScaffoldFieldDirective],
  templateUrl: './form-array.component.html',
  styleUrl: './form-array.component.css',
  providers: [
    Dialog,
    // In the browser's top layer a dialog would cover the drop-down lists that its fields append to the body.
    { provide: OVERLAY_DEFAULT_CONFIG, useValue: { usePopover: false } },
  ],
})
export class BuilderFormArrayComponent extends BuilderInput implements OnInit {
  private readonly store = inject(BrevaneDataStore);
  private readonly router = inject(Router);
  private readonly dialogs = inject(Dialog);
  private readonly toaster = inject(Toaster);
  private readonly destroyRef = inject(DestroyRef);

  protected readonly icons = { add: addOutline, edit: createOutline, delete: trashOutline };

  private readonly form = computed(() => this.group() as AbstractForm);
  /** The rows stay as they are meanwhile. Their buttons only look disabled: else they would lose the focus. */
  protected readonly isSaving = computed(() => this.form().formSubmiting);
  private readonly isInline = computed(() => this.config().smart_table_mode === 'inline');
  private readonly name = computed(() => this.config().name!);
  private readonly model = computed(() => modelOfField(this.store, this.config()));
  private readonly members = follow(
    computed(() => this.control() as unknown as FormArray | null),
    (list) => [...list.controls],
  );

  /**
   * Reads the records that match the field's `options` or, without these, the record's own list if it is not read
   * yet.
   */
  protected readonly list = rxResource({
    params: () => {
      const [form, config, name, model] = [this.form(), this.config(), this.name(), this.model()];
      if (model && config.options) return form.entity?.id ? { form, model, id: form.entity.id } : undefined;
      return isToMany(form, config) && !form.isListRead(name) ? { form } : undefined;
    },
    stream: ({ params: { form, model, id } }): Observable<AbstractModel[]> =>
      model ? this.query(model, id) : form.readList(this.name()).pipe(map(() => [])),
  });

  private readonly added = signal<readonly object[]>([]);
  private readonly deleted = signal<readonly object[]>([]);
  protected readonly rows = computed(() => {
    const members = (this.members() ?? []).map(rowOf);
    const isListed = ({ id }: AbstractModel) => members.some(({ record }) => record?.id === id);
    const found = this.list.hasValue() ? this.list.value() : [];
    const others = found
      .filter((record) => !this.deleted().includes(record) && !isListed(record))
      .map((record): Row => ({ key: record, record, values: record }));
    const place = ({ key }: Row) => this.added().indexOf(key);
    // Rows that the user has added come first, the latest on top.
    return [...members, ...others].sort((one, other) => place(other) - place(one));
  });
  protected readonly columns = computed<Column[]>(() => {
    const fields = (this.config().fields ?? []) as { name: string; label: string }[];
    const model = this.model();
    if (!model) return fields.map(({ name, label }) => ({ key: name, title: label, type: 'text' }));
    return columnsIn(model.smartTableOptions);
  });
  protected readonly view = new TableView(this.rows, this.columns);

  /** A model class may forbid adding, editing or deleting its records. */
  protected readonly actions = computed(() => {
    const model = this.model();
    return model ? actionsOf(model) : { add: true, edit: true, delete: true };
  });
  /** The cells of each line: null stands for the one with the buttons. */
  protected readonly cells = computed(() => {
    const isLeft = this.model()?.smartTableOptions?.actions?.position === 'left';
    return isLeft ? [null, ...this.columns()] : [...this.columns(), null];
  });

  /** The latest save of each row. The next one waits for it: the server could take them in the other order. */
  private readonly saves = new WeakMap<AbstractForm, Subscription>();

  constructor() {
    super();
    // Ctrl+S saves the form while a row is still being typed.
    afterSaves(this.group, () => this.rows().forEach((row) => this.saveInline(row)));
  }

  ngOnInit(): void {
    if (!this.config().model && !this.config().fields)
      throw new Error('Form Array require Fields Configuration on BuilderFormFieldConfig');
  }

  /** The options are shared by all forms of a class, so "#id#" in them stands for the id of the form's own record. */
  private query(model: ModelClass, id?: string): Observable<AbstractModel[]> {
    const { options, options_include } = this.config();
    const filter = Object.entries(options as Values).map(([key, value]) => [
      key,
      value === '#id#' ? id : value,
    ]);
    return this.store.findAllPages(model, {
      filter: Object.fromEntries(filter),
      page: { size: 50 },
      ...(options_include && { include: options_include }),
    });
  }

  /** The field that is typed in the table itself, if the row has a form. */
  protected inlineField({ form }: Row, { key }: Column): FieldOptions | undefined {
    if (!this.isInline() || !form?.contains(key)) return undefined;
    const field = form.getFormFieldByName(key);
    return field?.type === 'hidden' ? undefined : field;
  }

  /** A stored row is saved at once, as from its window; a new one is saved with the form's record. */
  protected saveInline(row: Row): void {
    const { record, form } = row;
    if (!record || !form?.dirty) return;
    // The table is searched and sorted by the records' values.
    if (!record.id) form.writtenEntry(record.ownClass);
    if (!record.id || form.invalid) return;
    const running = this.saves.get(form);
    if (running?.closed === false) return running.add(() => this.saveInline(row));
    form.markAsPristine();
    const save = form.save().subscribe({
      error: (failure: unknown) => {
        form.markAsDirty();
        void this.toaster.error(whyFailed(failure).details.join('\n'), 'Error saving the Changes');
      },
    });
    this.saves.set(form, save);
  }

  protected create(): void {
    const record = this.newRecord();
    if (this.isInline()) this.add(record);
    else this.open('New', record, true).subscribe(() => this.add(record));
  }

  private add(record: AbstractModel): void {
    const row = this.form().pushToFormArrayAttribute(this.name(), record);
    if (row) this.added.update((rows) => [...rows, record]);
    this.control().markAsDirty();
    // The new row comes before all others, as long as no column gives the order.
    this.view.show({ search: '', order: '' });
  }

  protected edit(row: Row): void {
    const { scaffold_url } = this.config();
    const key = row.record?.id ?? row.record?.pk;
    if (scaffold_url && key) {
      const return_url = this.router.url;
      this.readAgainAt(return_url, row);
      void this.router.navigate([scaffold_url, 'edit', key], { queryParams: { return_url } });
      return;
    }
    // The window shows what was typed in the table.
    this.saveInline(row);
    const record = row.record ?? this.newRecord(row.form!.getRawValue() as Values);
    this.open('Edit', record, !row.record?.id).subscribe((form) => {
      if (row.record) row.form?.populateForm(record, true);
      else row.form!.patchValue(form.getRawValue() as Values);
    });
  }

  /**
   * Reads the row's record again when the user returns to this form: the row's own screen may have changed or
   * deleted it.
   */
  private readAgainAt(address: string, row: Row): void {
    const record = row.record!;
    const fields = [...record.getAttributeMetada().keys()] as (keyof AbstractModel & string)[];
    this.router.events
      .pipe(
        filter((event) => event instanceof NavigationEnd && event.urlAfterRedirects === address),
        take(1),
        switchMap(() => this.store.findRecord(record.ownClass, record.id)),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe({
        next: (found) => record.takeOver(found, fields),
        error: (failure: unknown) => {
          if (whyFailed(failure).isNotFound) this.delete(row);
        },
      });
  }

  protected delete({ key, record, form }: Row, title?: HTMLElement): void {
    const members = (this.control() as unknown as FormArray).controls;
    if (form) this.form().formArrayRemoveAt(this.name(), members.indexOf(form));
    else if (record) this.form().removeRecord(this.name(), record);
    this.deleted.update((rows) => [...rows, key]);
    this.control().markAsDirty();
    // The button is gone with its row, so the focus needs another place.
    title?.focus({ preventScroll: true });
  }

  private newRecord(values?: Values): AbstractModel {
    const model = this.model();
    if (!model)
      throw new Error(`Form Array require 'model' with a formClassRef inside formFields[${this.name()}]`);
    return this.store.createRecord(model, values);
  }

  /** Opens the row's window. Emits its form if the user saves the row. */
  private open(task: string, record: AbstractModel, isPart: boolean): Observable<AbstractForm> {
    const form = record.getForm();
    form.generateForm();
    form.populateForm(record);
    const title = `${task} ${this.config().label}`;
    return openRow(this.dialogs, { title, form, isPart }).closed.pipe(
      filter(Boolean),
      map(() => form),
    );
  }
}

function rowOf(member: unknown): Row {
  const form = member as AbstractForm;
  const { entity } = form;
  return entity instanceof AbstractModel
    ? { key: entity, record: entity, form, values: entity }
    : { key: form, form, values: form.value };
}
