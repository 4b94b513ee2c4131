import { Component } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { BuilderInput } from '../builder-input';
import { InputFrameComponent } from '../input-frame.component';

/** A box of one line. */
@Component({
  selector: 'qov-form-input',
  imports: [InputFrameComponent, ReactiveFormsModule],
  template: `
    <qov-input-frame [config]="config()" [control]="control()" [inputId]="inputId">
      <input
        class="form-control"
        [id]="inputId"
        [type]="config().inputType ?? 'text'"
        [placeholder]="config().placeholder ?? ''"
        [attr.disabled]="config().disabled ? '' : null"
        [attr.aria-describedby]="inputId + '-messages'"
        [formControl]="control()"
      />
    </qov-input-frame>
  `,
})
export class BuilderFormInputComponent extends BuilderInput {}
