/*
 * Sends real navigation through the guard: a token goes into the storage, the harness opens the
 * orders page, and the address where the router comes to rest shows the decision.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { AuthToken, TokenStorage } from './auth';
import { AuthGuard } from './auth.guard';

/**
 * Without an `exp` claim the token counts as valid at any time.
 */
const VALID = new AuthToken(`h.${btoa(JSON.stringify({ user_id: 7 }))}.s`);

it.each([
  {
    who: 'a visitor to sign in, with the way back',
    token: new AuthToken(),
    url: '/auth/login?redirect=%2Forders%3Fpage%3D2',
  },
  { who: 'a signed-in user on', token: VALID, url: '/orders?page=2' },
])('AuthGuard sends $who', async ({ token, url }) => {
  TestBed.configureTestingModule({
    providers: [
      provideRouter([
        { path: 'orders', canActivate: [AuthGuard], children: [] },
        { path: 'auth/login', children: [] },
      ]),
    ],
  });
  TestBed.inject(TokenStorage).set(token);
  await RouterTestingHarness.create('/orders?page=2');
  // The guard does not wait for its redirect, so the first navigation can end before the address
  // is final.
  await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe(url));
});
