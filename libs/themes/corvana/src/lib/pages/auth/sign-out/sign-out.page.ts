import { Component, inject } from '@angular/core';
import { BaseSignOutComponent } from '@qov/core/auth';
import { LoginStrategy, TokenStorage } from '@qov/core/services';
import { FavoriteService, ShoppingCartService } from '@qov/plugins/store';
import { PageHistory } from '../../../kit';

/** Signs the customer out and removes their data from the phone. */
@Component({ selector: 'qov-market-sign-out', template: '' })
export class SignOutPage extends BaseSignOutComponent {
  private readonly server = inject(LoginStrategy);
  private readonly tokens = inject(TokenStorage);
  private readonly favorites = inject(FavoriteService);
  private readonly cart = inject(ShoppingCartService);
  private readonly history = inject(PageHistory);

  protected override async logout(): Promise<void> {
    // Sent before the token is cleared. Nothing waits for the answer, so that signing out works offline.
    this.server.logout().subscribe();
    this.users.setUser(null);
    this.users.clearStorage();
    this.tokens.clear();
    this.favorites.clearFavouritesList();
    this.cart.resetCart();
    // "Back" must lead the next customer to none of the pages from before.
    this.history.forgetOthers();
    // Going to "/" would keep older pages in the stack, since its guard redirects. `replaceUrl` removes this page
    // from the history: "back" must not sign the next customer out.
    await this.navigation.navigateRoot('/welcome', { replaceUrl: true });
  }
}
