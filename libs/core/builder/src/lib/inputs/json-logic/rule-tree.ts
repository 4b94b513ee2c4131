import { computed, signal } from '@angular/core';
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

/** Comparisons that hold a list against a condition on its members. */
const LIST_COMPARISONS = ['contains', 'not_contains'];

type PlainValue = string | number | boolean | null;

export type LogicNode = LogicGroup | LogicCondition | KeptRule;

/** Members that all hold, or of which one does. */
export class LogicGroup {
  readonly type = 'logic_group';
  readonly operator = signal('AND');
  readonly children = signal<readonly LogicNode[]>([]);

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
}

/** Compares a variable with a value or, for lists, with a condition of its own. */
export class LogicCondition {
  readonly type = 'logic_condition';
  readonly variable = signal('');
  readonly condition = signal('==');
  readonly nested = signal<LogicCondition | null>(null);
  private readonly value = signal<{ text: string; stored: PlainValue }>({ text: '', stored: '' });

  /** The value as its box shows it. */
  readonly text = computed(() => this.value().text);

  compareBy(condition: string): void {
    const nested = this.nested();
    this.condition.set(condition);
    if (LIST_COMPARISONS.includes(condition)) {
      if (!nested) this.nested.set(new LogicCondition());
    } else if (nested) {
      this.value.set(nested.value());
      this.nested.set(null);
    }
  }

  /** Takes what the user has typed. Yes and no are stored as such, numbers as texts. */
  enter(text: string): void {
    const isBoolean = /^(true|false)$/i.test(text);
    this.value.set({ text, stored: isBoolean ? text.toLowerCase() === 'true' : text });
  }

  /** Takes a value as it is stored, so that it goes back unchanged. */
  hold(stored: PlainValue): void {
    this.value.set({ text: String(stored ?? ''), stored });
  }

  toRule(): JsonLogicRule {
    const value = this.nested()?.toRule() ?? this.value().stored;
    return { [this.condition()]: [{ var: this.variable() }, value] };
  }

  variables(): string[] {
    return [this.variable(), ...(this.nested()?.variables() ?? [])];
  }
}

/** A part of a rule that the editor has no boxes for. It goes back as it came. */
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
}

/** The tree of a stored rule. Its root is always a group, whatever the rule starts with. */
export function readRule(rule: unknown): LogicGroup {
  const node = readNode(rule);
  if (node instanceof LogicGroup) return node;
  const root = new LogicGroup();
  if (!isBlank(rule)) root.add(node);
  return root;
}

/** What a form keeps of a tree. A rule without conditions is an empty one. */
export const writeRule = (root: LogicGroup): JsonLogicRule => (root.children().length ? root.toRule() : {});

const readNode = (rule: unknown): LogicNode => readGroup(rule) ?? readCondition(rule) ?? new KeptRule(rule);

function readGroup(rule: unknown): LogicGroup | undefined {
  const [key, members] = onlyEntry(rule);
  const operator = key.toUpperCase();
  if (!GROUP_OPERATORS.has(operator) || !Array.isArray(members)) return undefined;
  const group = new LogicGroup();
  group.operator.set(operator);
  group.children.set(members.map(readNode));
  return group;
}

function readCondition(rule: unknown): LogicCondition | undefined {
  const [comparison, parts] = onlyEntry(rule);
  if (!COMPARISONS.has(comparison) || !Array.isArray(parts) || parts.length !== 2) return undefined;
  const [key, variable] = onlyEntry(parts[0]);
  if (key !== 'var' || typeof variable !== 'string') return undefined;
  const condition = new LogicCondition();
  condition.variable.set(variable);
  condition.condition.set(comparison);
  if (!LIST_COMPARISONS.includes(comparison)) {
    if (!isPlain(parts[1])) return undefined;
    condition.hold(parts[1]);
    return condition;
  }
  const nested = readCondition(parts[1]);
  if (!nested || nested.nested()) return undefined;
  condition.nested.set(nested);
  return condition;
}

/** Key and value of an object that has just one. */
function onlyEntry(rule: unknown): [key: string, value: unknown] {
  const entries = typeof rule === 'object' && rule && !Array.isArray(rule) ? Object.entries(rule) : [];
  return entries.length === 1 ? entries[0] : ['', undefined];
}

const isPlain = (value: unknown): value is PlainValue => value === null || typeof value !== 'object';

const isBlank = (rule: unknown) =>
  rule === null ||
  rule === undefined ||
  rule === '' ||
  (typeof rule === 'object' && !Object.keys(rule).length);
