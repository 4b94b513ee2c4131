import { Component, input, model, ViewEncapsulation } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { NgSelectComponent, NgTagTemplateDirective } from '@ng-select/ng-select';
import { OpenListDirective } from '../ng-select/open-list.directive';

export interface LogicVariable {
  id: string;
  name: string;
}

/** Picks the variable of a condition, or takes one that nobody lists. */
@Component({
  selector: 'qov-variable-select',
  imports: [FormsModule, NgSelectComponent, NgTagTemplateDirective, OpenListDirective],
  encapsulation: ViewEncapsulation.None,
  styleUrl: '../ng-select/open-list.css',
  template: `
    <ng-select
      bindLabel="name"
      bindValue="id"
      appendTo="body"
      panelClass="qov-form-sheet"
      [ariaLabel]="label()"
      [items]="variables()"
      [addTag]="addTagPromise"
      [clearable]="false"
      [ngModel]="variable() || null"
      (ngModelChange)="variable.set($event)"
    >
      <ng-template ng-tag-tmp let-text="searchTerm"><b>New condition</b>: {{ text }}</ng-template>
    </ng-select>
  `,
})
export class VariableSelectComponent {
  readonly label = input.required<string>();
  readonly variables = input.required<readonly LogicVariable[]>();
  readonly variable = model.required<string>();

  readonly addTagPromise = (text: string): LogicVariable => ({ id: text, name: text });
}
