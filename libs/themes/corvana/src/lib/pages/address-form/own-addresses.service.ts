import { inject, Injectable } from '@angular/core';
import { AddressModel } from '@qov/core/data';
import { BrevaneDataStore, untilAnswered } from '@qov/core/services';
import { UserModel } from '@qov/core/users';
import { ShoppingCartService } from '@qov/plugins/store';
import { catchError, map, of, switchMap, tap, type Observable } from 'rxjs';
import { hasNoAnswer } from '../../kit';

const DEFAULTS = ['default_shipping_address', 'default_billing_address'] as const;

const LABEL_FIELDS = 'id,nickname,street_address_1,street_address_3,number';

/** A customer's own addresses. His defaults and his cart follow what he does to them. */
@Injectable({ providedIn: 'root' })
export class OwnAddresses {
  private readonly store = inject(BrevaneDataStore);
  private readonly cart = inject(ShoppingCartService);

  /** The addresses besides this one, with as much of them as it takes to tell them apart. */
  others(user: UserModel, addressId?: string): Observable<AddressModel[]> {
    return this.store
      .findAll(AddressModel, { fields: LABEL_FIELDS, filter: { user: user.id } })
      .pipe(map((found) => found.getModels().filter(({ id }) => id !== addressId)));
  }

  findAlike(user: UserModel, address: AddressModel): Observable<AddressModel | undefined> {
    return this.others(user, address.id).pipe(
      map((others) =>
        others.find(
          (other) => other.label_line_one === address.label_line_one && other.nickname === address.nickname,
        ),
      ),
    );
  }

  isDefault(user: UserModel, address: AddressModel): boolean {
    return DEFAULTS.some((link) => user[link]?.id === address.id);
  }

  /** Looks up his defaults, which he may have changed on another phone. Without an answer, the known ones stay. */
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
        // Whoever looks at the user next must find it, whatever becomes of the request.
        for (const link of DEFAULTS) user[link] = address;
        this.useAsDefault(user, address).subscribe({ error: () => undefined });
      }),
    );
  }

  /** Deletes an address. If it was the customer's default, another one takes its place before. */
  delete(user: UserModel, { id }: AddressModel, heir?: AddressModel): Observable<unknown> {
    return (heir ? this.useAsDefault(user, heir) : of(user)).pipe(
      switchMap(() => this.store.deleteRecord(AddressModel, id)),
      tap(() => this.refreshCart(id)),
    );
  }

  /** Deliveries and bills start with this address from now on. */
  private useAsDefault(user: UserModel, address: AddressModel): Observable<UserModel> {
    // Two links and no more: the record that the app shares would send along all that it knows of the user.
    const change = this.store.createRecord(UserModel, {
      id: user.id,
      default_shipping_address: address,
      default_billing_address: address,
    });
    return change.save({ include: DEFAULTS.join(',') }).pipe(tap((saved) => user.takeOver(saved, DEFAULTS)));
  }

  /** The phone's cart has a copy of its addresses; the server's loses those that are deleted. */
  private refreshCart(addressId: string): void {
    const cart = this.cart.getCart();
    if (cart?.shipping_address?.id !== addressId && cart?.billing_address?.id !== addressId) return;
    this.cart
      .updateCartFromDatabase()
      .pipe(untilAnswered(hasNoAnswer))
      .subscribe({ error: () => undefined });
  }
}
