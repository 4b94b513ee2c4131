import { computed, inject, linkedSignal, type Signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ErrorResponse } from '@qov/core/data';
import { AuthUserService, TokenStorage, type AuthToken } from '@qov/core/services';
import type { UserModel } from '@qov/core/users';
import { map } from 'rxjs';
import type { Loadable } from './loadable';

/**
 * The id of the signed-in customer; undefined for visitors. The token tells it: his own record may be late, or
 * not come at all.
 */
export function customerId(): Signal<string | undefined> {
  const token = toSignal(inject(TokenStorage).changes, { requireSync: true });
  return computed(() => idIn(token()));
}

function idIn(token: AuthToken): string | undefined {
  const id = token.isValid() ? token.payload?.user_id : undefined;
  return id === undefined ? undefined : String(id);
}

/** The signed-in customer's own record, for pages that show or change it. */
export function customerRecord(): Loadable<UserModel> {
  const users = inject(AuthUserService);
  const tokens = inject(TokenStorage);
  const id = customerId();
  const latest = toSignal(users.userChanges.pipe(map((user) => ({ user, awaited: idIn(tokens.get()) }))));
  // A failed reading takes him from the app, but not from who is looking at him.
  const shown = linkedSignal<UserModel | null | undefined, UserModel | undefined>({
    source: () => latest()?.user,
    computation: (now, before) => now ?? before?.value,
  });
  // Computed, so that whoever asks hears of another customer only, and not of each change of his record.
  const hasValue = computed(() => shown() !== undefined && String(shown()!.id) === id());
  // Whoever signs in anew is still on his way: that nobody was here before him is no failure.
  const hasFailed = computed(() => latest()?.user === null && latest()?.awaited === id());
  return {
    hasValue,
    value: () => shown()!,
    error: () => (hasFailed() && !hasValue() ? new ErrorResponse(id() ? 0 : 401) : undefined),
    reload: () => users.loadUser(id()!),
  };
}

/**
 * The id of the customer whose form a page shows. What he typed stays while his record is read anew, also when he
 * must sign in for it; only somebody else begins with another form.
 */
export function formOwner(customer: Loadable<UserModel>): Signal<string | undefined> {
  return lastKnown(() => (customer.hasValue() ? customer.value().id : undefined));
}

/** The id of whoever is signed in or, while nobody is, was so last. */
export const latestCustomerId = (): Signal<string | undefined> => lastKnown(customerId());

const lastKnown = (id: () => string | undefined) =>
  linkedSignal<string | undefined, string | undefined>({
    source: id,
    computation: (now, before) => now ?? before?.value,
  });

/** How a page greets him: "Maria", however he wrote it. */
export function greetedName(user?: UserModel | null): string {
  const name = user?.first_name ?? '';
  return name.charAt(0).toUpperCase() + name.slice(1).toLowerCase();
}

/** Refuses, as the server does, a record that belongs to somebody else: staff may read those too. */
export function needOwn({ user }: { user?: { id: string } | null }, customer: UserModel): void {
  if (user?.id !== customer.id) throw new ErrorResponse(404);
}
