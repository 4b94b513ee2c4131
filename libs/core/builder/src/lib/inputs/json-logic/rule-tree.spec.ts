import { type LogicCondition, type LogicGroup, readRule, writeRule } from './rule-tree';

const price = { '>=': [{ var: 'Cart.subtotal' }, 150] };
const member = { contains: [{ var: 'Product.tags' }, { '==': [{ var: 'name' }, 'novo'] }] };

const firstOf = (root: LogicGroup) => root.children()[0] as LogicCondition;

it.each<[string, unknown]>([
  ['no conditions', {}],
  [
    'numbers, texts and nothing',
    { AND: [price, { '==': [{ var: 'a' }, '10'] }, { '!=': [{ var: 'a' }, null] }] },
  ],
  ['yes and no, also as texts', { OR: [{ '==': [{ var: 'a' }, true] }, { '==': [{ var: 'a' }, 'TRUE'] }] }],
  ['groups in groups, empty ones too', { OR: [price, { AND: [{ OR: [] }, member] }] }],
  ['another comparison for the members of a list', { AND: [{ not_contains: [{ var: 'stock' }, price] }] }],
  ['unknown operators', { AND: [{ '!': [{ var: 'a' }] }, price, { in: ['a', { var: 'b' }] }] }],
  [
    'values that are rules',
    { AND: [{ '==': [{ var: 'a' }, { var: 'b' }] }, { '==': [{ var: 'a' }, price] }] },
  ],
  ['ranges and swapped sides', { AND: [{ '<': [1, { var: 'a' }, 5] }, { '<': [1, { var: 'a' }] }] }],
  [
    'variables with a default',
    { AND: [{ '==': [{ var: ['a', 1] }, 1] }, { contains: [{ var: 'tags' }, 'novo'] }] },
  ],
  ['several keys', { AND: [{ '==': [{ var: 'a' }, 1], '!=': [{ var: 'a' }, 2] }, true] }],
])('a rule with %s comes back as it was', (_what, rule) => {
  expect(writeRule(readRule(rule))).toEqual(rule);
});

it.each<[string, unknown, unknown]>([
  ['none', null, {}],
  ['groups in small letters', { or: [price, { And: [price] }] }, { OR: [price, { AND: [price] }] }],
  ['a lone condition', price, { AND: [price] }],
  ['something unknown', { '!': [price] }, { AND: [{ '!': [price] }] }],
])('a rule that is %s becomes a group that can be edited', (_what, rule, written) => {
  expect(writeRule(readRule(rule))).toEqual(written);
});

it.each([
  ['10', '10'],
  ['10,20,30', '10,20,30'],
  ['TRUE', true],
  ['false', false],
  ['True story', 'True story'],
])('a typed %s is stored as %j and still shown as typed', (text, stored) => {
  const root = readRule({ AND: [price, price] });
  firstOf(root).enter(text);
  expect(firstOf(root).text).toBe(text);
  expect(writeRule(root)).toEqual({ AND: [{ '>=': [{ var: 'Cart.subtotal' }, stored] }, price] });
});

it('a condition turns into one on the members of a list, and back with the value of that', () => {
  const root = readRule(price);
  firstOf(root).compareBy('contains');
  expect(writeRule(root)).toEqual({
    AND: [{ contains: [{ var: 'Cart.subtotal' }, { '==': [{ var: '' }, ''] }] }],
  });
  firstOf(root).nested!.enter('novo');
  firstOf(root).compareBy('not_contains');
  firstOf(root).compareBy('!=');
  expect(writeRule(root)).toEqual({ AND: [{ '!=': [{ var: 'Cart.subtotal' }, 'novo'] }] });
});
