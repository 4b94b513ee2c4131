import { inject, Injectable } from '@angular/core';
import { whyFailed } from '@qov/core/data';
import { AuthUserService, BrevaneDataStore, unlessRefused, untilAnswered } from '@qov/core/services';
import { UserModel } from '@qov/core/users';
import { filter, Subscription, takeUntil, tap, type Observable } from 'rxjs';
import { isPerson, namesIn } from '../../../services/account-facts';

const CHANGED = [
  'first_name',
  'middle_name',
  'last_name',
  'email',
  'phone',
  'username',
  'dob',
  'gender',
  'marital_status',
] as const;

type Names = Pick<UserModel, 'first_name' | 'middle_name' | 'last_name'>;
export type AccountValues = Partial<Pick<UserModel, (typeof CHANGED)[number]>>;

/** Changes the signed-in customer's personal data. All screens then show the server's version. */
@Injectable({ providedIn: 'root' })
export class OwnAccount {
  private readonly store = inject(BrevaneDataStore);
  private readonly users = inject(AuthUserService);
  private lookUp = Subscription.EMPTY;

  change(user: UserModel, values: AccountValues): Observable<UserModel> {
    this.lookUp.unsubscribe();
    // A new record: the user record that the app shares must not get values that the server may refuse.
    const written = this.store.createRecord(UserModel, { id: user.id });
    written.takeOver(user, CHANGED);
    return Object.assign(written, values)
      .save()
      .pipe(
        tap({
          next: (saved) => this.publish(user, saved),
          error: (failure: unknown) => {
            // The change may have reached the server all the same.
            if (whyFailed(failure).leavesDoubt) this.catchUp(user);
          },
        }),
      );
  }

  /** Reads the personal data from the server again. Stops when another user signs in, or this one signs out. */
  catchUp(user: UserModel): void {
    this.lookUp.unsubscribe();
    this.lookUp = this.store
      .findRecord(UserModel, user.id)
      .pipe(
        untilAnswered(unlessRefused),
        takeUntil(this.users.userChanges.pipe(filter((now) => now !== user))),
      )
      .subscribe({ next: (held) => this.publish(user, held), error: () => undefined });
  }

  private publish(user: UserModel, held: UserModel): void {
    user.takeOver(held, CHANGED);
    this.users.setUser(user);
  }
}

/** The parts in which the server stores a changed name. */
export function renamed(user: UserModel, typed: string): Names {
  const name = typed.trim().replace(/\s+/g, ' ');
  const { first_name, last_name } = user;
  if (!isPerson(user)) {
    // A company's trading name and legal name may both contain blanks. The unchanged one stays whole.
    if (last_name && name.endsWith(` ${last_name}`))
      return { first_name: name.slice(0, -last_name.length - 1), middle_name: '', last_name };
    if (name.startsWith(`${first_name} `))
      return { first_name, middle_name: '', last_name: name.slice(first_name.length + 1) };
    if (!name.includes(' ')) return { first_name: name, middle_name: '', last_name: '' };
  }
  const { full_name: _, ...names } = namesIn(name);
  return names;
}
