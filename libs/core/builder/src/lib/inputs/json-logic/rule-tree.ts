import { signal, type WritableSignal } from '@angular/core';
import type { JsonLogicRule } from '@qov/core/decorator';

export const GROUP_OPERATORS = new Map([
  ['AND', 'ALL of Conditions (AND)'],
  ['OR', 'ANY of the Conditions (OR)'],
]);

export const COMPARISONS = new Map([
  ['==', 'Is Equal(==)'],
  ['!=', 'Is Not Equal(!=)'],
  ['<', 'Less than(<)'],
  ['<=', 'Less than or Equal(<=)'],
  ['>', 'Greater than(>)'],
  ['>=', 'Greater than or Equal(>=)'],
  ['contains', 'Contains'],
  ['not_contains', 'Not Contains'],
]);

/** Comparisons of a list with a condition on its members. */
const LIST_COMPARISONS = ['contains', 'not_contains'];

type PlainValue = string | number | boolean | null;

export type LogicNode = LogicGroup | LogicCondition | KeptRule;

/** Conditions: all must be true ("AND"), or at least one ("OR"). */
export class LogicGroup {
  readonly type = 'logic_group';
  readonly operator: WritableSignal<string>;
  readonly children: WritableSignal<readonly LogicNode[]>;

  constructor(operator = 'AND', children: readonly LogicNode[] = []) {
    this.operator = signal(operator);
    this.children = signal(children);
  }

  add(node: LogicNode): void {
    this.children.update((nodes) => [...nodes, node]);
  }

  remove(node: LogicNode): void {
    this.children.update((nodes) => nodes.filter((other) => other !== node));
  }

  toRule(): JsonLogicRule {
    return { [this.operator()]: this.children().map((node) => node.toRule()) };
  }

  variables(): string[] {
    return this.children().flatMap((node) => node.variables());
  }

  isWrong(): boolean {
    return this.children().some((node) => node.isWrong());
  }
}

/** A value as the user typed it (`text`) and as the JSON-logic rule holds it (`stored`). */
class EnteredValue {
  constructor(
    readonly stored: PlainValue,
    readonly text = String(stored ?? ''),
  ) {}

  toRule(): PlainValue {
    return this.stored;
  }
}

/** Compares a variable with a value or, for lists, with a condition on their members. */
export class LogicCondition {
  readonly type = 'logic_condition';
  readonly variable: WritableSignal<string>;
  readonly condition: WritableSignal<string>;
  /** Whether a number is missing: the variable holds numbers, and the user has entered something else. */
  readonly isWrong = signal(false);
  private readonly value: WritableSignal<EnteredValue | LogicCondition>;

  constructor(variable = '', condition = '==', value: PlainValue | LogicCondition = '') {
    this.variable = signal(variable);
    this.condition = signal(condition);
    this.value = signal(value instanceof LogicCondition ? value : new EnteredValue(value));
  }

  get nested(): LogicCondition | null {
    const value = this.value();
    return value instanceof LogicCondition ? value : null;
  }

  get text(): string {
    const value = this.value();
    return value instanceof EnteredValue ? value.text : '';
  }

  compareBy(condition: string): void {
    const { nested } = this;
    this.condition.set(condition);
    if (LIST_COMPARISONS.includes(condition)) {
      if (!nested) this.value.set(new LogicCondition());
    } else if (nested) {
      this.value.set(nested.value());
    }
  }

  /** Sets the value from typed text. "true" and "false" are stored as booleans, numbers as text. */
  enter(text: string): void {
    const isBoolean = /^(true|false)$/i.test(text);
    this.value.set(new EnteredValue(isBoolean ? text.toLowerCase() === 'true' : text, text));
  }

  /** Changes a value that is text. Numbers and others that a stored rule came with stay. */
  convert(read: (text: string) => string): void {
    const value = this.value();
    if (value instanceof EnteredValue && typeof value.stored === 'string') this.enter(read(value.stored));
  }

  toRule(): JsonLogicRule {
    return { [this.condition()]: [{ var: this.variable() }, this.value().toRule()] };
  }

  variables(): string[] {
    return [this.variable(), ...(this.nested?.variables() ?? [])];
  }
}

/** A part of a JSON-logic rule that can't be edited as conditions. It is shown as text and saved unchanged. */
export class KeptRule {
  readonly type = 'kept_rule';

  constructor(private readonly rule: unknown) {}

  get text(): string {
    return JSON.stringify(this.rule);
  }

  toRule(): unknown {
    return this.rule;
  }

  variables(): string[] {
    return [];
  }

  isWrong(): boolean {
    return false;
  }
}

/** The tree of a stored JSON-logic rule. Its root is always a group, whatever the rule starts with. */
export function readRule(rule: unknown): LogicGroup {
  const node = readNode(rule);
  if (node instanceof LogicGroup) return node;
  return new LogicGroup('AND', isBlank(rule) ? [] : [node]);
}

/** The rule to store for a tree. Without conditions it is an empty object. */
export const writeRule = (root: LogicGroup): JsonLogicRule => (root.children().length ? root.toRule() : {});

const readNode = (rule: unknown): LogicNode => readGroup(rule) ?? readCondition(rule) ?? new KeptRule(rule);

function readGroup(rule: unknown): LogicGroup | undefined {
  const [key, members] = onlyEntry(rule);
  const operator = key.toUpperCase();
  if (!GROUP_OPERATORS.has(operator) || !Array.isArray(members)) return undefined;
  return new LogicGroup(operator, members.map(readNode));
}

function readCondition(rule: unknown): LogicCondition | undefined {
  const [comparison, parts] = onlyEntry(rule);
  if (!COMPARISONS.has(comparison) || !Array.isArray(parts) || parts.length !== 2) return undefined;
  const [key, variable] = onlyEntry(parts[0]);
  if (key !== 'var' || typeof variable !== 'string') return undefined;
  if (!LIST_COMPARISONS.includes(comparison)) {
    return isPlain(parts[1]) ? new LogicCondition(variable, comparison, parts[1]) : undefined;
  }
  const nested = readCondition(parts[1]);
  // The form has one line of inputs for a condition on members, and none for a further condition inside it.
  return nested && !nested.nested ? new LogicCondition(variable, comparison, nested) : undefined;
}

/** Key and value of an object with a single entry. Anything else gives an empty key. */
function onlyEntry(rule: unknown): [key: string, value: unknown] {
  const entries = typeof rule === 'object' && rule && !Array.isArray(rule) ? Object.entries(rule) : [];
  return entries.length === 1 ? entries[0]! : ['', undefined];
}

const isPlain = (value: unknown): value is PlainValue => value === null || typeof value !== 'object';

const isBlank = (rule: unknown) =>
  rule === null ||
  rule === undefined ||
  rule === '' ||
  (typeof rule === 'object' && !Object.keys(rule).length);
