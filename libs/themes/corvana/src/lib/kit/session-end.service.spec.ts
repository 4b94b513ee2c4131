/*
 * Checks where a sign-in offered after a session has ended leads back to, both for a settled page
 * and during a pending navigation.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { Subject } from 'rxjs';
import { FakeDialogs } from './fake-dialogs.testing';
import { SessionEnd } from './session-end.service';

const SIGN_IN = '/auth/sign-in?redirect=%2Forders%2F5';

it.each([
  { at: '/orders/5', leadsTo: '/orders/5' },
  { at: SIGN_IN, leadsTo: undefined },
  { at: '/orders/5', to: SIGN_IN, leadsTo: undefined },
])('after a session has ended at $at, on the way to $to, a sign-in leads to $leadsTo', async (row) => {
  const { at, to, leadsTo } = row;
  // Never emits, so the guard keeps the second navigation pending and `destinationOf` answers with
  // its target.
  const slow = new Subject<boolean>();
  const navigateForward = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      new FakeDialogs().provider,
      provideRouter([{ path: '**', canActivate: [() => (router.navigated ? slow : true)], children: [] }]),
      { provide: NavController, useValue: { navigateForward } },
    ],
  });
  const router = TestBed.inject(Router);
  await router.navigateByUrl(at);
  if (to) void router.navigateByUrl(to);
  await TestBed.inject(SessionEnd).offerSignIn();
  // At the sign-in, or on the way there, `signIn` returns before it navigates: without a first
  // call the chain gives undefined.
  expect(navigateForward.mock.calls[0]?.[1].queryParams.redirect).toBe(leadsTo);
});
