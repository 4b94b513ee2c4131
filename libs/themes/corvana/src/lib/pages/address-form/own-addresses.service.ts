import { inject, Injectable } from '@angular/core';
import { AddressModel } from '@qov/core/data';
import { BrevaneDataStore, unlessRefused, untilAnswered } from '@qov/core/services';
import { UserModel } from '@qov/core/users';
import { ShoppingCartService } from '@qov/plugins/store';
import { catchError, map, of, switchMap, tap, type Observable } from 'rxjs';

const DEFAULTS = ['default_shipping_address', 'default_billing_address'] as const;

const LABEL_FIELDS = 'id,nickname,street_address_1,street_address_3,number';

/** Saves and deletes a customer's addresses, and brings their default addresses and their cart up to date. */
@Injectable({ providedIn: 'root' })
export class OwnAddresses {
  private readonly store = inject(BrevaneDataStore);
  private readonly cart = inject(ShoppingCartService);

  /** The customer's addresses without this one, with only the fields that tell them apart. */
  others(user: UserModel, addressId?: string): Observable<AddressModel[]> {
    return this.store
      .findAll(AddressModel, { fields: LABEL_FIELDS, filter: { user: user.id } })
      .pipe(map((found) => found.getModels().filter(({ id }) => id !== addressId)));
  }

  isDefault(user: UserModel, address: AddressModel): boolean {
    return DEFAULTS.some((link) => user[link]?.id === address.id);
  }

  /** Reads the default addresses again, which another phone may have changed. After a failure the loaded ones stay. */
  readDefaults(user: UserModel): Observable<unknown> {
    const links = DEFAULTS.join(',');
    return this.store.findRecord(UserModel, user.id, { fields: links, include: links }).pipe(
      tap((held) => user.takeOver(held, DEFAULTS)),
      catchError(() => of(user)),
    );
  }

  /** Creates or changes an address. */
  save(user: UserModel, address: AddressModel): Observable<AddressModel> {
    const isWanted = address.is_default;
    return address.save().pipe(
      tap(() => {
        this.refreshCart(address.id);
        if (!isWanted) return;
        // The user has the new default at once, even if the request below fails.
        for (const link of DEFAULTS) user[link] = address;
        this.useAsDefault(user, address).subscribe({ error: () => undefined });
      }),
    );
  }

  /** Deletes an address. If it is the customer's default, `newDefault` takes its place before. */
  delete(user: UserModel, { id }: AddressModel, newDefault?: AddressModel): Observable<unknown> {
    return (newDefault ? this.useAsDefault(user, newDefault) : of(user)).pipe(
      switchMap(() => this.store.deleteRecord(AddressModel, id)),
      tap(() => this.refreshCart(id)),
    );
  }

  /** Makes this address the default for deliveries and bills. */
  private useAsDefault(user: UserModel, address: AddressModel): Observable<UserModel> {
    // A new record sends these two links alone. The shared user record would also send the user's groups.
    const change = this.store.createRecord(UserModel, {
      id: user.id,
      default_shipping_address: address,
      default_billing_address: address,
    });
    return change.save({ include: DEFAULTS.join(',') }).pipe(tap((saved) => user.takeOver(saved, DEFAULTS)));
  }

  /** Reads a cart with this address again: it holds a copy, and the server removes a deleted address from carts. */
  private refreshCart(addressId: string): void {
    const cart = this.cart.getCart();
    if (cart?.shipping_address?.id !== addressId && cart?.billing_address?.id !== addressId) return;
    this.cart
      .updateCartFromDatabase()
      .pipe(untilAnswered(unlessRefused))
      .subscribe({ error: () => undefined });
  }
}
