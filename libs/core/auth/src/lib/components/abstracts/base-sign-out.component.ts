import { Directive, inject } from '@angular/core';
import type { ViewDidEnter } from '@ionic/angular';
import { NavController } from '@ionic/angular/nav-controller';
import { AuthService, AuthUserService } from '@qov/core/services';
import { firstValueFrom } from 'rxjs';
import { AUTH_OPTIONS } from '../../auth-options';

/** Signs the customer out as soon as its screen opens. */
@Directive()
export abstract class BaseSignOutComponent implements ViewDidEnter {
  private readonly auth = inject(AuthService);
  protected readonly users = inject(AuthUserService);
  protected readonly navigation = inject(NavController);
  private readonly strategy = inject(AUTH_OPTIONS).forms.logout.strategy;

  /** Not earlier: while its own page opens, the way to the next one would not end those below. */
  ionViewDidEnter(): void {
    void this.logout(this.strategy);
  }

  /** Tells the server, then forgets the customer whatever it says. */
  protected async logout(strategy: string): Promise<void> {
    await firstValueFrom(this.auth.logout(strategy));
    this.users.setUser(null);
    this.users.clearStorage();
    await this.navigation.navigateRoot('/auth/login');
  }
}
