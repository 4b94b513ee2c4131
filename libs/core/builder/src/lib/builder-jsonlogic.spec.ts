import { CoreConfigGroupModel, CoreConfigInputModel } from '@qov/core/data';
import type { JsonLogicRule } from '@qov/core/decorator';
import type { BrevaneDataStore } from '@qov/core/services';
import { JsonLogic } from './builder-jsonlogic';

const service = {} as BrevaneDataStore;

it.each<[string, JsonLogicRule, unknown]>([
  [
    'published operators',
    { and: [{ '==': [{ var: 'type.id' }, '2'] }, { '!=': [{ var: 'stock' }, true] }] },
    true,
  ],
  ['groups of the rule editor', { OR: [{ '>': [{ var: 'sku' }, 'z'] }, { AND: [true, false] }] }, false],
  [
    'conditions on the members of a list',
    { contains: [{ var: 'tags' }, { '==': [{ var: 'name' }, 'novo'] }] },
    true,
  ],
  ['a text still being typed', { slugfy: [{ var: 'sku' }] }, 'maca-verde-'],
  ['a text not yet there', { slugfy: [{ var: 'nothing' }] }, null],
])('JsonLogic evaluates %s', (_name, rule, result) => {
  const data = { type: { id: 2 }, stock: false, sku: 'Maçã  verde ', tags: [{ name: 'novo' }] };
  expect(new JsonLogic().apply(rule, data)).toEqual(result);
});

describe('A group of settings', () => {
  const input = (id: string, attributes: Record<string, unknown>) =>
    new CoreConfigInputModel(service, { id, attributes });

  it('shows a setting while its rule holds for the values of the group', () => {
    const group = new CoreConfigGroupModel(service, { id: '1', attributes: { value: { mode: 'a' } } });
    group.core_config_input = [
      input('mode', { input_type: 'multiple' }),
      input('detail', { conditional: { '==': [{ var: 'mode' }, 'b'] } }),
    ];
    const shown = () => group.formFieldsConfigs.map(({ name, display }) => [name, display]);
    expect(shown()).toEqual([
      ['mode', true],
      ['detail', false],
    ]);
    group.value = { mode: 'b' };
    expect(shown()).toEqual([
      ['mode', true],
      ['detail', true],
    ]);
  });

  it('takes the values of its inputs, and keeps its own while those were never read', () => {
    const group = new CoreConfigGroupModel(service, { id: '1', attributes: { value: { mode: 'a' } } });
    expect(group.updateValues()).toEqual({ mode: 'a' });
    group.core_config_input = [input('mode', { value: 'b' }), input('size', { value: 0 })];
    expect(group.updateValues()).toEqual({ mode: 'b', size: 0 });
  });
});
