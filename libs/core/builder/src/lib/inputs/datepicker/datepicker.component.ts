import { Component } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { BuilderInput } from '../builder-input';
import { InputFrameComponent } from '../input-frame.component';
import { HalfTypedDirective } from '../text/half-typed.directive';
import { ToldStateDirective } from '../told-state.directive';
import { DayBoxDirective } from './day-box.directive';

/** Chooses a day in the browser's own calendar. */
@Component({
  selector: 'qov-form-datepicker',
  imports: [
    DayBoxDirective,
    HalfTypedDirective,
    InputFrameComponent,
    ReactiveFormsModule,
    ToldStateDirective,
  ],
  template: `
    <qov-input-frame [config]="config()" [control]="control()" [inputId]="inputId">
      <input
        type="date"
        qovDayBox
        qovHalfTyped
        class="form-control"
        max="9999-12-31"
        [id]="inputId"
        [attr.aria-describedby]="inputId + '-messages'"
        [formControl]="control()"
      />
    </qov-input-frame>
  `,
})
export class BuilderFormDatepickerComponent extends BuilderInput {}
