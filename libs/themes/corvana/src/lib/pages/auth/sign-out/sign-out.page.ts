import { Component, inject } from '@angular/core';
import { BaseSignOutComponent } from '@qov/core/auth';
import { LoginStrategy, TokenStorage } from '@qov/core/services';
import { FavoriteService, ShoppingCartService } from '@qov/plugins/store';

/** Signs the customer out and leaves nothing of him to the phone's next user. */
@Component({ selector: 'qov-market-sign-out', template: '' })
export class SignOutPage extends BaseSignOutComponent {
  private readonly server = inject(LoginStrategy);
  private readonly tokens = inject(TokenStorage);
  private readonly favorites = inject(FavoriteService);
  private readonly cart = inject(ShoppingCartService);

  protected override async logout(): Promise<void> {
    // Before the token is cleared, for the request carries it. Signing out works without a network, too.
    this.server.logout().subscribe();
    this.users.setUser(null);
    this.users.clearStorage();
    this.tokens.clear();
    this.favorites.clearFavouritesList();
    this.cart.resetCart();
    // A guard that leads there from "/" would keep the pages below. "Back" must not sign the next customer out.
    await this.navigation.navigateRoot('/welcome', { replaceUrl: true });
  }
}
