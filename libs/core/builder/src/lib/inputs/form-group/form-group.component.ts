import { Component, computed, effect, signal, untracked, type OnInit } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FormControl, Validators, type AbstractControl, type FormGroup } from '@angular/forms';
import { AbstractForm, sameContent, type AbstractModel, type DisplayColumn } from '@qov/core/data';
import type { FieldOptions, InputType } from '@qov/core/decorator';
import { map } from 'rxjs';
import { BuilderFormComponent } from '../../builder-form.component';
import { BuilderInput } from '../builder-input';
import { ReadAgainComponent } from '../read-again.component';

type Values = Record<string, unknown>;

/** A field that a record describes for other records, as a product's type does for its products. */
interface FieldDefinition {
  name: string;
  code: string;
  class_type?: string;
  required?: boolean;
  options?: { label: string; value: unknown }[] | null;
}

/**
 * Edits an attribute that consists of several values, each with a field. The fields are those of the attribute's
 * model class, or come from a record chosen elsewhere in the form (`copyOptions`).
 */
@Component({
  selector: 'qov-form-formgroup',
  imports: [BuilderFormComponent, ReadAgainComponent],
  template: `
    @if (definitions.isLoading()) {
      <div class="form-group form-control bone" aria-busy="true"></div>
    } @else if (definitions.error()) {
      <qov-read-again [failure]="definitions.error()" (again)="definitions.reload()" />
    } @else if (sections().length) {
      <qov-form-builder
        [group]="part()"
        [displayGroups]="sections()"
        [submit]="false"
        (relationshipUpdated)="relationshipUpdated.emit($event)"
      />
    }
  `,
})
export class BuilderFormGroupComponent extends BuilderInput implements OnInit {
  protected readonly part = computed(() => this.control() as unknown as FormGroup);

  /** The form of the record that defines the fields. */
  private readonly source = computed(() => {
    const { copyOptions } = this.config();
    return copyOptions && (this.group().get([copyOptions.name]) as AbstractForm | null);
  });
  protected readonly definitions = rxResource({
    params: () => {
      const [form, record] = [this.source(), this.source()?.entity];
      return form && record?.id ? { form, record, field: this.config().copyOptions!.field } : undefined;
    },
    stream: ({ params: { form, record, field } }) =>
      form.readList(field).pipe(map(() => (record as unknown as Values)[field] as FieldDefinition[])),
  });

  protected readonly sections = signal<DisplayColumn[]>([]);
  private record?: AbstractModel;
  /** Key: a control. Value: what the record held for it when `showValues` last ran. */
  private readonly shown = new WeakMap<AbstractControl, unknown>();

  constructor() {
    super();
    effect(() => {
      const part = this.part();
      if (part instanceof AbstractForm) return this.sections.set(part.displayGroups);
      const definitions = this.definitions.hasValue() ? this.definitions.value() : [];
      untracked(() => this.generateFormFields(definitions));
    });
    effect(() => {
      const form = this.group() as AbstractForm;
      if (!this.config().copyOptions || !this.sections().length) return;
      form.fillings();
      const { entity } = form;
      untracked(() => this.showValues(entity));
    });
  }

  ngOnInit(): void {
    const { copyOptions, model, name } = this.config();
    if (!copyOptions && !model)
      throw new Error(
        `Form Group require a 'model' or a 'copyOptions' with formClassRef inside formFields[${name}]`,
      );
    if (copyOptions && !(this.source() instanceof AbstractForm))
      throw new Error(`${copyOptions.field} does not exits inside the object ${copyOptions.name}`);
  }

  /** Gives the group exactly one control for each definition: a save writes every control that the group has. */
  generateFormFields(definitions: FieldDefinition[]): void {
    const part = this.part();
    const fields = definitions.map(fieldOf);
    for (const code of Object.keys(part.controls))
      if (!fields.some(({ name }) => name === code)) part.removeControl(code);
    for (const { name, validators } of fields) part.addControl(name!, new FormControl(null, validators));
    this.sections.set(
      fields.length ? [{ wrapper_class: 'col-12', groups: [{ name: 'default', title: null, fields }] }] : [],
    );
  }

  /**
   * Fills the controls from the record. If it is the same record as in the last call, as after a save, controls that
   * the user has changed since that call keep their values.
   */
  private showValues(record?: AbstractModel): void {
    const held = ((record as Values | undefined)?.[this.config().name!] ?? {}) as Values;
    for (const [code, control] of Object.entries(this.part().controls)) {
      const value = Object.hasOwn(held, code) ? held[code] : null;
      const isKnown = record === this.record && this.shown.has(control);
      const isTyped = isKnown && !sameContent(control.value, this.shown.get(control));
      if (!isTyped && !sameContent(control.value, value)) control.setValue(value);
      this.shown.set(control, value);
    }
    this.record = record;
  }
}

function fieldOf({ name, code, class_type, required, options }: FieldDefinition): FieldOptions {
  return {
    type: (class_type ?? 'text') as InputType,
    label: name,
    name: code,
    validators: required ? [Validators.required] : [],
    ...(options && { options: options.map(({ label, value }) => ({ id: value, name: label })) }),
  };
}
