import { inject, Injectable } from '@angular/core';
import { Router, type CanActivate, type UrlTree } from '@angular/router';
import { LASTING_ENTRIES, phoneStorage } from '@qov/core/data';
import { AuthService, AuthUserService } from '@qov/core/services';
import type { UserModel } from '@qov/core/users';
import { ShoppingCartService } from '@qov/plugins/store';
import { firstValueFrom, map, type Observable, type Subscription } from 'rxjs';
import { CorvanaResolver } from '../corvana.resolver';
import { PageHistory } from '../kit';
import { StoreQuestion } from '../theme-corvana/store-question.service';
import { StaffEntrance } from './staff-entrance.service';

/** Whether the sign-up page must ask the customer for missing data. */
export const isIncomplete = ({ username, default_shipping_address }: UserModel) =>
  username.startsWith('guest_') || !default_shipping_address;

/** Makes sure that customers who enter the shop have seen the welcome page, have an address and a store. */
@Injectable({ providedIn: 'root' })
export class OnboardingGuard implements CanActivate {
  private readonly auth = inject(AuthService);
  private readonly users = inject(AuthUserService);
  private readonly staff = inject(StaffEntrance);
  private readonly cart = inject(ShoppingCartService);
  private readonly stores = inject(StoreQuestion);
  private readonly router = inject(Router);
  private readonly history = inject(PageHistory);
  private readonly start = inject(CorvanaResolver);
  private guesses?: Subscription;

  canActivate(): Observable<boolean | UrlTree> {
    return this.auth.isAuthenticated().pipe(
      map((isSignedIn) => {
        this.checkForWarehouse();
        if (!isSignedIn)
          return Boolean(phoneStorage.get(LASTING_ENTRIES.onboarding)) || this.router.parseUrl('/welcome');
        // The shop opens without waiting for the user's record, which may still be loading.
        const user = firstValueFrom(this.users.userChanges);
        void this.start.holdFor(user.then((found) => this.redirect(found)));
        return true;
      }),
    );
  }

  private async redirect(user: UserModel | null): Promise<void> {
    if (!user || (await this.staff.lead(user))) return;
    if (!isIncomplete(user)) return;
    // Going back to a page of the shop would only lead here again.
    this.history.forgetOthers();
    void this.router.navigate(['/auth/sign-up'], { queryParams: { refresh: 1 }, replaceUrl: true });
  }

  /** Asks for a store if the cart had to take one of several by itself: now, or at a later entry into the shop. */
  checkForWarehouse(): void {
    // The staff's screens clear the stored store, but the requests of the shop's first page need it.
    this.cart.setLocalStorageWarehouseIfHasAnyOnCart();
    this.guesses?.unsubscribe();
    this.guesses = this.cart.hasGuessedWarehouse.subscribe((isGuess) => isGuess && void this.openModal());
  }

  private async openModal(): Promise<void> {
    // The staff's screens need no chosen store, and the question would cover them.
    if (!(await this.staff.isExpected())) await this.stores.askInTurn(() => this.cart.isStoreGuessed());
  }
}
