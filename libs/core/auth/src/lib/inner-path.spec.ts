import { innerPath } from './inner-path';

it.each([
  { wish: '/checkout/booking?slot=1', leads: '/checkout/booking?slot=1' },
  { wish: '/checkout//select-shipping/?back=/', leads: '/checkout/select-shipping?back=%2F' },
  { wish: '/search?q=50%25', leads: '/search?q=50%25' },
  { wish: '/search?q=50%', leads: undefined },
  { wish: '/(x:y', leads: undefined },
  { wish: ['/home', '/home'], leads: undefined },
  { wish: '/auth/sign-out', leads: undefined },
  { wish: '/(%61uth;a=1/sign-out)', leads: undefined },
  { wish: '/./auth/sign-out', leads: undefined },
  { wish: '/home/%2e%2E/auth/sign-out', leads: undefined },
  { wish: '/authors', leads: '/authors' },
  { wish: '/.well?q=/../a', leads: '/.well?q=%2F..%2Fa' },
  { wish: '//evil.example', leads: undefined },
  { wish: '/\\evil.example', leads: undefined },
  { wish: 'https://evil.example', leads: undefined },
])('a link that asks for $wish leads to $leads', ({ wish, leads }) => expect(innerPath(wish)).toBe(leads));
