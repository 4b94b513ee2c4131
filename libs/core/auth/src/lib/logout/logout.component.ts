import { Component, inject } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { AuthService, AuthUserService } from '@qov/core/services';
import { delay } from 'rxjs';
import { AuthBlockComponent } from '../auth-block/auth-block.component';
import { AUTH_OPTIONS } from '../auth-options';

/** Signs staff out as soon as it opens. */
@Component({
  selector: 'qov-logout',
  imports: [AuthBlockComponent],
  template: '<qov-auth-block role="status">Logging out, please wait...</qov-auth-block>',
})
export class LogoutComponent {
  constructor() {
    const { strategy, redirectDelay } = inject(AUTH_OPTIONS).forms.logout;
    const users = inject(AuthUserService);
    const navigation = inject(NavController);
    inject(AuthService)
      .logout(strategy)
      .pipe(delay(redirectDelay))
      .subscribe(({ redirect }) => {
        users.forgetUser();
        // A failed request has no redirect, but the user is signed out on this device all the same.
        void navigation.navigateRoot(redirect ?? '/');
      });
  }
}
