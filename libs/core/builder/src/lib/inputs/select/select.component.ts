import { Component } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { ChoiceInput } from '../choice-input';
import { InputFrameComponent } from '../input-frame.component';
import { ReadAgainComponent } from '../read-again.component';
import { ToldStateDirective } from '../told-state.directive';

/** A plain drop-down. */
@Component({
  selector: 'qov-form-select',
  imports: [InputFrameComponent, ReactiveFormsModule, ReadAgainComponent, ToldStateDirective],
  template: `
    <qov-input-frame [config]="config()" [control]="idControl()" [inputId]="inputId">
      @if (isWaiting()) {
        <div class="form-control bone" aria-busy="true"></div>
      } @else {
        <select
          class="form-control"
          [id]="inputId"
          [attr.aria-describedby]="inputId + '-messages'"
          [formControl]="idControl()"
        >
          @for (choice of choices(); track choice.id) {
            <option [value]="choice.id">{{ choice.name }}</option>
          }
        </select>
        @if (records.error()) {
          <qov-read-again [failure]="records.error()" (again)="records.reload()" />
        }
      }
    </qov-input-frame>
  `,
})
export class BuilderFormSelectComponent extends ChoiceInput {}
