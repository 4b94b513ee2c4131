import { StringToolsService } from './string-tools.service';

const names = new StringToolsService();

it.each([
  { name: ' Ana Maria Silva ', parts: ['Ana', 'Maria', 'Silva'], again: 'Ana Maria Silva' },
  { name: 'Ana Silva', parts: ['Ana', '', 'Silva'], again: 'Ana Silva' },
  { name: 'Ana', parts: ['Ana', '', ''], again: 'Ana' },
  { name: 'Ana Maria  Silva', parts: ['Ana', 'Maria ', 'Silva'], again: 'Ana Maria  Silva' },
  { name: '', parts: ['', '', ''], again: '' },
])('takes "$name" apart and puts it together again', ({ name, parts, again }) => {
  const taken = [names.getFirstName(name), names.getMiddleName(name), names.getLastName(name)];
  expect(taken).toEqual(parts);
  expect(names.getFullName(...(taken as [string, string, string]))).toBe(again);
});
