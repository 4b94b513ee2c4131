import { Component, type ElementRef, input, output, viewChild } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { trashOutline } from 'ionicons/icons';
import { LogicConditionComponent } from './logic-condition.component';
import { GROUP_OPERATORS, LogicCondition, LogicGroup, type LogicNode } from './rule-tree';
import type { LogicVariable } from './variable-select.component';

/** A group of conditions in its frame, with the groups inside it. */
@Component({
  selector: 'qov-logic-group',
  imports: [IonIcon, LogicConditionComponent],
  templateUrl: './logic-group.component.html',
  styleUrl: './logic-group.component.css',
  host: { role: 'group', 'aria-label': 'Conditions' },
})
export class LogicGroupComponent {
  readonly node = input.required<LogicGroup>();
  readonly variables = input.required<readonly LogicVariable[]>();
  readonly isRoot = input(false);
  readonly edited = output<void>();
  readonly removed = output<void>();

  private readonly firstButton = viewChild.required<ElementRef<HTMLElement>>('firstButton');
  protected readonly operators = GROUP_OPERATORS;
  protected readonly icons = { trashOutline };

  protected setOperator(operator: string): void {
    this.node().operator.set(operator);
    this.edited.emit();
  }

  protected addCondition(): void {
    this.add(new LogicCondition());
  }

  protected addGroup(): void {
    this.add(new LogicGroup());
  }

  private add(node: LogicNode): void {
    this.node().add(node);
    this.edited.emit();
  }

  protected remove(node: LogicNode): void {
    this.node().remove(node);
    // The button that had the focus is gone with the node.
    this.firstButton().nativeElement.focus();
    this.edited.emit();
  }
}
