/*
 * Ties a projected control to its label and its messages through an id from the parent. If the
 * config has no label, no label element is rendered.
 */
import { Component, input } from '@angular/core';
import type { AbstractControl } from '@angular/forms';
import type { BuilderFormFieldConfig } from '../field-config';
import { BuilderFormValidatorComponent } from './validators/validators.components';

/** The frame around a control: its label above, its error messages below. */
@Component({
  selector: 'qov-input-frame',
  imports: [BuilderFormValidatorComponent],
  template: `
    <div class="form-group">
      @if (config().label; as label) {
        <label [attr.for]="inputId()">{{ label }}</label>
      }
      <ng-content />
      <qov-form-validators [id]="inputId() + '-messages'" [config]="config()" [input]="control()" />
    </div>
  `,
})
export class InputFrameComponent {
  readonly config = input.required<BuilderFormFieldConfig>();
  readonly control = input.required<AbstractControl>();
  /**
   * The projected input must carry this same id for the label to point at it; the messages get it
   * with `-messages` appended.
   */
  readonly inputId = input.required<string>();
}
