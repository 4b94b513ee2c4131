import type { FormGroup } from '@angular/forms';
import { AbstractForm, sameContent, type DisplayColumn, type DisplayGroup } from '@qov/core/data';
import type { FieldOptions, JsonLogicRule } from '@qov/core/decorator';
import { JsonLogic } from './builder-jsonlogic';
import { setSilently } from './control-changes';
import { memberOf } from './field-config';

type Values = Record<string, unknown>;
type Node = DisplayColumn | DisplayGroup | FieldOptions;

const reported = new WeakSet<JsonLogicRule>();
const evaluator = new JsonLogic();

/**
 * Evaluates the JSON-logic rules of one open form: `conditional` shows or hides, `conditionalValue` computes a
 * value.
 */
export class FormConditions {
  /**
   * By field: what `conditionalValue` gave when a stored record was opened. The stored value stays until the
   * result is another one.
   */
  private readonly atOpening = new Map<FieldOptions, unknown>();
  private readonly isStored: boolean;
  private isOpening = true;

  constructor(
    private readonly group: FormGroup,
    private readonly sections: DisplayColumn[],
  ) {
    this.isStored = group instanceof AbstractForm && Boolean(group.entity?.id);
  }

  /** Writes the computed values into the form and gives the blocks, groups and fields that are to be hidden. */
  apply(value: Values): ReadonlySet<Node> {
    const groups = this.sections.flatMap((section) => section.groups);
    const fields = groups.flatMap((group) => group.fields ?? []);
    // All rules read the values from before this call, so the order of the fields makes no difference.
    const data = withSwitches(fields, value);
    for (const field of fields) if (field.conditionalValue) this.compute(field, field.conditionalValue, data);
    this.isOpening = false;
    return new Set([...this.sections, ...groups, ...fields].filter((node) => !isShown(node, data)));
  }

  private compute(field: FieldOptions, rule: JsonLogicRule, data: Values): void {
    const control = memberOf(this.group, field);
    const result = evaluate(rule, data);
    if (result === undefined) return;
    if (this.isOpening && this.isStored) this.atOpening.set(field, result);
    if (this.atOpening.has(field) && sameContent(this.atOpening.get(field), result)) return;
    this.atOpening.delete(field);
    if (control && !sameContent(control.value, result)) setSilently(control, result);
  }
}

function isShown(node: Node, data: Values): boolean {
  if (!node.conditional) return (node as FieldOptions).display !== false;
  const result = evaluate(node.conditional, data);
  return result === undefined || Boolean(result);
}

/** An untouched switch holds null, but rules compare it with false. */
function withSwitches(fields: FieldOptions[], value: Values): Values {
  const off = fields.filter(({ name, type }) => type === 'switch' && (value[name!] ?? null) === null);
  return { ...value, ...Object.fromEntries(off.map(({ name }) => [name, false])) };
}

/**
 * The rule's result, or undefined if the rule throws, so that the other rules still run. Each faulty rule is
 * reported once, not at every keystroke.
 */
function evaluate(rule: JsonLogicRule, data: Values): unknown {
  try {
    return evaluator.apply(rule, data);
  } catch (failure) {
    if (!reported.has(rule)) console.error('A rule of a form fails', rule, failure);
    reported.add(rule);
    return undefined;
  }
}
