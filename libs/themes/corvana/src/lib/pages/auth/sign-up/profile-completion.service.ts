import { inject, Injectable } from '@angular/core';
import { AddressModel } from '@qov/core/data';
import { AuthUserService, BrevaneDataStore } from '@qov/core/services';
import { UserModel } from '@qov/core/users';
import { switchMap, tap, type Observable } from 'rxjs';
import { addressOf, companyOf, personOf } from './new-account';
import { digitsOf, kindOf, type CompletionValues } from './sign-up-form';

const CHANGED = [
  'username',
  'phone',
  'first_name',
  'middle_name',
  'last_name',
  'dob',
  'gender',
  'marital_status',
  'default_shipping_address',
  'default_billing_address',
] as const;

/**
 * Saves what a signed-in customer's account lacks. The page provides this service, which remembers a failed attempt.
 */
@Injectable()
export class ProfileCompletion {
  private readonly store = inject(BrevaneDataStore);
  private readonly users = inject(AuthUserService);
  /** The same record at each try, so that the address is made only once. */
  private readonly address = this.store.createRecord(AddressModel);

  complete(user: UserModel, values: CompletionValues): Observable<unknown> {
    return this.saveAddress(user, values).pipe(
      // A new record: the user record that the app shares must not get values that the server may refuse.
      switchMap((address) => this.store.createRecord(UserModel, changesOf(user, values, address)).save()),
      tap((saved) => {
        user.takeOver(saved, CHANGED);
        this.users.setUser(user);
      }),
    );
  }

  private saveAddress(user: UserModel, values: CompletionValues): Observable<AddressModel> {
    // The address of a company has other fields than that of a person.
    this.address.discardChanges();
    return Object.assign(this.address, addressOf(values, kindOf(values.username)), { user }).save();
  }
}

function changesOf(user: UserModel, values: CompletionValues, address: AddressModel) {
  return {
    id: user.id,
    username: digitsOf(values.username),
    email: user.email,
    phone: values.phone,
    default_shipping_address: address,
    default_billing_address: address,
    ...holderOf(user, values),
  };
}

function holderOf(user: UserModel, values: CompletionValues) {
  if (kindOf(values.username) === 'corporate') {
    const { first_name, last_name } = companyOf(values);
    return { first_name, middle_name: '', last_name };
  }
  const { full_name, first_name, middle_name, last_name, ...details } = personOf(values);
  // An unchanged name is not sent: it may be stored in other parts than `namesIn` gives.
  return full_name === user.full_name ? details : { first_name, middle_name, last_name, ...details };
}
