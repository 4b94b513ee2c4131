import { Component, input, output, ViewEncapsulation } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import type { AbstractForm, DisplayColumn } from '@qov/core/data';
import { ScaffoldFieldDirective } from './scaffold-field.directive';

/** What a form asks of whoever shows it. */
export interface FormRequest {
  /** Whether to leave the form once that is done. */
  redirect: boolean;
  data: Record<string, unknown>;
}

/** The form of a record, section by section. It saves nothing: its host hears what the user wants. */
@Component({
  selector: 'qov-form-builder',
  imports: [ReactiveFormsModule, ScaffoldFieldDirective],
  encapsulation: ViewEncapsulation.None,
  host: { class: 'qov-form-sheet' },
  styleUrl: './form-sheet.css',
  template: `
    <form [formGroup]="group()" (ngSubmit)="submitForm(true)">
      <div class="row">
        @for (block of displayGroups(); track $index) {
          <div [class]="block.wrapper_class">
            @for (section of block.groups; track section.name) {
              @if (section.fields?.length) {
                @if (section.title; as title) {
                  <h2>{{ title }}</h2>
                }
                <div class="row">
                  @for (field of section.fields; track field.name) {
                    <div [class]="field.wrapper_class ?? 'col-12'">
                      <ng-container
                        qovBuilderFormFields
                        [config]="field"
                        [group]="group()"
                        (relationshipUpdated)="relationshipUpdated.emit($event)"
                      />
                    </div>
                  }
                </div>
              }
            }
          </div>
        }
      </div>
      <button class="btn btn-success">Save</button>
    </form>
  `,
})
export class BuilderFormComponent {
  readonly group = input.required<AbstractForm>();
  readonly displayGroups = input.required<DisplayColumn[]>();
  // eslint-disable-next-line @angular-eslint/no-output-on-prefix -- the name by which every host listens
  readonly onSubmit = output<FormRequest>();
  readonly relationshipUpdated = output<unknown>();

  protected submitForm(redirect: boolean): void {
    this.onSubmit.emit({ redirect, data: this.group().value as Record<string, unknown> });
  }
}
