import { Component, computed, inject, linkedSignal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import type { JsonLogicRule } from '@qov/core/decorator';
import { BrevaneDataStore } from '@qov/core/services';
import { BuilderInput } from '../builder-input';
import { ReadAgainComponent } from '../read-again.component';
import { LogicGroupComponent } from './logic-group.component';
import { readRule, writeRule, type LogicGroup } from './rule-tree';
import type { LogicVariable } from './variable-select.component';

/** The variables that conditions may use. Key: a record type, itself a variable. Value: its attributes. */
interface VariablesAnswer {
  data: Record<string, string[]>;
}

/** Edits an attribute that holds a JSON-logic rule, as a tree of conditions. */
@Component({
  selector: 'qov-form-json-logic',
  imports: [LogicGroupComponent, ReadAgainComponent],
  template: `
    <div class="form-group" role="group" [attr.aria-labelledby]="inputId">
      <span class="form-label" [id]="inputId">{{ config().label }}</span>
      @if (listed.error()) {
        <qov-read-again [failure]="listed.error()" (again)="listed.reload()" />
      }
      <qov-logic-group
        [node]="logicGroup()"
        [variables]="fields()"
        [isRoot]="true"
        (edited)="updateField()"
      />
    </div>
  `,
})
export class BuilderFormJsonLogicComponent extends BuilderInput {
  private readonly store = inject(BrevaneDataStore);
  private written?: JsonLogicRule;

  /**
   * Follows the control, except for rules that `updateField` wrote: a new tree would replace the `<input>` in
   * which the user is typing.
   */
  protected readonly logicGroup = linkedSignal<unknown, LogicGroup>({
    source: this.value,
    computation: (rule, shown) => (shown && rule && rule === this.written ? shown.value : readRule(rule)),
  });

  protected readonly listed = rxResource({
    params: () => this.config().json_logic_options_url,
    stream: ({ params }) => this.store.httget<VariablesAnswer>(params),
  });
  /** The variables that the rule uses or has used. They stay on offer even if the server doesn't list them. */
  private readonly usedVariables = linkedSignal<string[], string[]>({
    source: () => this.logicGroup().variables(),
    computation: (variables, before) => [...new Set([...(before?.value ?? []), ...variables])],
  });
  protected readonly fields = computed<LogicVariable[]>(() => {
    const listed = this.listed.hasValue() ? variablesOf(this.listed.value()) : [];
    const ids = new Set(['', ...listed.map(({ id }) => id)]);
    const others = this.usedVariables().filter((id) => !ids.has(id));
    const { json_logic_amounts = {} } = this.config();
    return [...listed, ...others.map((id) => ({ id, name: id }))].map((variable) => ({
      ...variable,
      amount: json_logic_amounts[variable.id],
    }));
  });

  protected updateField(): void {
    this.written = writeRule(this.logicGroup());
    this.control().setValue(this.written);
    this.control().markAsDirty();
    if (this.logicGroup().isWrong()) this.control().setErrors({ amount: true });
  }
}

function variablesOf({ data }: VariablesAnswer): LogicVariable[] {
  return Object.entries(data).flatMap(([group, attributes]) => {
    const name = group.toLowerCase();
    const members = attributes.map((attribute) => ({
      id: `${group}.${attribute}`,
      name: `${name}.${attribute}`,
    }));
    return [{ id: group, name }, ...members];
  });
}
