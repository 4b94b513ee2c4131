import { Component, computed, input, output } from '@angular/core';
import { LogicValueComponent } from './logic-value.component';
import { COMPARISONS, type LogicCondition } from './rule-tree';
import { readWith, valueMask } from './value-mask';
import { VariableSelectComponent, type LogicVariable } from './variable-select.component';

/** The inputs of a condition: what is compared, how, and with what. The parent's flex line lays them out. */
@Component({
  selector: 'qov-logic-condition',
  imports: [LogicValueComponent, VariableSelectComponent],
  templateUrl: './logic-condition.component.html',
  styleUrl: './logic-condition.component.css',
})
export class LogicConditionComponent {
  readonly node = input.required<LogicCondition>();
  readonly variables = input.required<readonly LogicVariable[]>();
  readonly edited = output<void>();

  protected readonly comparisons = COMPARISONS;
  /** The condition whose value is typed: this one or, for lists, the one on their members. */
  protected readonly valued = computed(() => this.node().nested ?? this.node());
  private readonly amount = computed(
    () => this.variables().find(({ id }) => id === this.valued().variable())?.amount,
  );
  /** Stays the same while the value is typed: it remembers which point of it is the decimal one. */
  protected readonly mask = computed(() => valueMask(this.valued().condition(), this.amount()));

  protected setVariable(node: LogicCondition, variable: string): void {
    node.variable.set(variable);
    this.readAgain();
  }

  protected compareBy(condition: string): void {
    this.node().compareBy(condition);
    this.readAgain();
  }

  /** The same text may be another number for another variable or comparison. */
  private readAgain(): void {
    this.valued().convert((text) => readWith(this.mask(), text));
    this.finish();
  }

  protected enter(text: string): void {
    this.valued().enter(text);
    this.finish();
  }

  private finish(): void {
    this.node().isWrong.set(this.mask()?.isWhole(this.valued().text) === false);
    this.edited.emit();
  }
}
