/*
 * Checks what AuthGuardAdmin answers and where it sends each kind of visitor, with stubs for the
 * sign-in state, the user and the router.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { firstValueFrom, of } from 'rxjs';
import { AuthService } from '../auth';
import { AuthUserService } from '../auth-user.service';
import { AuthGuardAdmin } from './auth-admin.guard';

// A signed-in user without the rights is refused but not sent away. sentTo holds the arguments of
// each navigation, so [['/auth/login']] is one call with one argument.
it.each([
  { signedIn: true, user: { is_staff: true }, opens: true, sentTo: [] },
  { signedIn: true, user: { is_superuser: true }, opens: true, sentTo: [] },
  { signedIn: true, user: { is_staff: false }, opens: false, sentTo: [] },
  { signedIn: true, user: null, opens: false, sentTo: [] },
  { signedIn: false, user: null, opens: false, sentTo: [['/auth/login']] },
])(
  'answers $opens when signed in is $signedIn and the user $user',
  async ({ signedIn, user, opens, sentTo }) => {
    const navigateByUrl = vi.fn();
    TestBed.configureTestingModule({
      providers: [
        { provide: AuthService, useValue: { isAuthenticated: () => of(signedIn) } },
        { provide: AuthUserService, useValue: { userChanges: of(user) } },
        { provide: Router, useValue: { navigateByUrl } },
      ],
    });
    expect(await firstValueFrom(TestBed.inject(AuthGuardAdmin).canActivate())).toBe(opens);
    expect(navigateByUrl.mock.calls).toEqual(sentTo);
  },
);
