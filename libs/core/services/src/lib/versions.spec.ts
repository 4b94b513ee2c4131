import { isOlderVersion } from './versions';

it.each([
  ['1.2.9', '1.10', true],
  ['1.14.7-2', '1.14.8-0', true],
  ['1.14.7-2', '2.0.0', true],
  ['1.14.7', '1.14.7-2', true],
  ['1.3', '1.2.9', false],
  ['1.14.7-2', '1.14.7-2', false],
  ['1.3', '1.3.0', false],
  ['1.3', 'beta', false],
  ['1.3', undefined, false],
  ['', '1.3', false],
])('a build "%s" is older than the published "%s": %s', (running, published, older) =>
  expect(isOlderVersion(running, published)).toBe(older),
);
