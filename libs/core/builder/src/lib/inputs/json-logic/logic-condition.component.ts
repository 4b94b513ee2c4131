import { Component, input, output } from '@angular/core';
import { COMPARISONS, type LogicCondition } from './rule-tree';
import { VariableSelectComponent, type LogicVariable } from './variable-select.component';

/** The inputs of a condition: what is compared, how, and with what. The parent's flex line lays them out. */
@Component({
  selector: 'qov-logic-condition',
  imports: [VariableSelectComponent],
  templateUrl: './logic-condition.component.html',
  styleUrl: './logic-condition.component.css',
})
export class LogicConditionComponent {
  readonly node = input.required<LogicCondition>();
  readonly variables = input.required<readonly LogicVariable[]>();
  readonly edited = output<void>();

  protected readonly comparisons = COMPARISONS;

  protected setVariable(node: LogicCondition, variable: string): void {
    node.variable.set(variable);
    this.edited.emit();
  }

  protected compareBy(condition: string): void {
    this.node().compareBy(condition);
    this.edited.emit();
  }

  protected enter(node: LogicCondition, text: string): void {
    node.enter(text);
    this.edited.emit();
  }
}
