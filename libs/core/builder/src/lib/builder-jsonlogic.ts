import { AbstractModel, buildForm, CoreConfigGroupModel, type RuleEvaluator } from '@qov/core/data';
import type { JsonLogicRule } from '@qov/core/decorator';
import jsonLogic, { type RulesLogic } from 'json-logic-js';

/** By the operators that `LogicGroup` and `LogicCondition` write: the names that JsonLogic has for them. */
const OPERATORS = new Map([
  ['AND', 'and'],
  ['OR', 'or'],
  ['contains', 'some'],
  ['not_contains', 'none'],
]);

/** Evaluates the JSON-logic rules (`conditional`, `conditionalValue`) that show, hide and compute a form's fields. */
export class JsonLogic implements RuleEvaluator {
  apply(rule: JsonLogicRule, data: Record<string, unknown>): unknown {
    return jsonLogic.apply(toJsonLogic(rule) as RulesLogic, data);
  }
}

function toJsonLogic(rule: unknown): unknown {
  if (Array.isArray(rule)) return rule.map(toJsonLogic);
  if (typeof rule !== 'object' || rule === null) return rule;
  return Object.fromEntries(
    Object.entries(rule).map(([operator, operands]) => [
      OPERATORS.get(operator) ?? operator,
      toJsonLogic(operands),
    ]),
  );
}

/** Makes a text fit for a URL. A hyphen at the end stays, because the user may still be typing the next word. */
function slugfy(text: unknown): unknown {
  if (typeof text !== 'string') return text;
  return text
    .normalize('NFD')
    .replace(/\p{M}/gu, '')
    .toLowerCase()
    .replace(/[^a-z0-9_/]+/g, '-');
}

/** The value at a dotted path of the data, or `missing`. Inherited members don't count. */
function valueAt(this: unknown, path?: unknown, missing: unknown = null): unknown {
  if (path === undefined || path === null || path === '') return this;
  const value = String(path).split('.').reduce(ownMember, this);
  return value === undefined ? missing : value;
}

const ownMember = (owner: unknown, name: string): unknown =>
  owner !== null && owner !== undefined && Object.hasOwn(owner, name)
    ? (owner as Record<string, unknown>)[name]
    : undefined;

jsonLogic.add_operation('var', valueAt);
jsonLogic.add_operation('slugfy', slugfy);
CoreConfigGroupModel.ruleEvaluator = new JsonLogic();
AbstractModel.makeForm = buildForm;
