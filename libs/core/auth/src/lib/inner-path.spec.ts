import { innerPath } from './inner-path';

it.each([
  { wish: '/checkout/booking?slot=1', leads: '/checkout/booking?slot=1' },
  { wish: '//evil.example', leads: undefined },
  { wish: '/\\evil.example', leads: undefined },
  { wish: 'https://evil.example', leads: undefined },
])('a link that asks for $wish leads to $leads', ({ wish, leads }) => expect(innerPath(wish)).toBe(leads));
