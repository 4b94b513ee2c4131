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

  /** Not earlier: during this page's own transition, `navigateRoot` would leave the pages below it open. */
  ionViewDidEnter(): void {
    void this.logout(this.strategy);
  }

  /** Signs out at the server, then removes the customer's data even if that failed. */
  protected async logout(strategy: string): Promise<void> {
    await firstValueFrom(this.auth.logout(strategy));
    this.users.setUser(null);
    this.users.clearStorage();
    await this.navigation.navigateRoot('/auth/login');
  }
}
