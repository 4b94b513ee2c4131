import { computed, inject, linkedSignal, type Signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ErrorResponse } from '@qov/core/data';
import { AuthUserService, TokenStorage, type AuthToken } from '@qov/core/services';
import type { UserModel } from '@qov/core/users';
import { map } from 'rxjs';
import type { Loadable } from './loadable';

/**
 * The id of the signed-in customer; undefined for visitors. Read from the token, since the customer's record may
 * arrive late or not at all.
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
  // `userChanges` sends null when a reload of the record fails: pages then keep the last record.
  const shown = linkedSignal<UserModel | null | undefined, UserModel | undefined>({
    source: () => latest()?.user,
    computation: (now, before) => now ?? before?.value,
  });
  // Computed, so that readers are notified of another customer only, not of each change to the record.
  const hasValue = computed(() => shown() !== undefined && String(shown()!.id) === id());
  // The null from before a sign-in is no failure: the record of the new customer is still loading.
  const hasFailed = computed(() => latest()?.user === null && latest()?.awaited === id());
  return {
    hasValue,
    value: () => shown()!,
    error: () => (hasFailed() && !hasValue() ? new ErrorResponse(id() ? 0 : 401) : undefined),
    reload: () => users.loadUser(id()!),
  };
}

/**
 * The id of the customer whose form a page shows. It stays while the record is loaded again, even if that needs a new
 * sign-in, so that the form keeps what was typed; only another customer gets a new form.
 */
export function formOwner(customer: Loadable<UserModel>): Signal<string | undefined> {
  return lastKnown(() => (customer.hasValue() ? customer.value().id : undefined));
}

/** The id of the signed-in customer or, while nobody is signed in, of the last one. */
export const latestCustomerId = (): Signal<string | undefined> => lastKnown(customerId());

const lastKnown = (id: () => string | undefined) =>
  linkedSignal<string | undefined, string | undefined>({
    source: id,
    computation: (now, before) => now ?? before?.value,
  });

/** The first name for greetings, written "Maria" however the customer typed it. */
export function greetedName(user?: UserModel | null): string {
  const name = user?.first_name ?? '';
  return name.charAt(0).toUpperCase() + name.slice(1).toLowerCase();
}

/** Throws a 404 for another user's record, as the server does for customers. To staff it sends such records. */
export function needOwn({ user }: { user?: { id: string } | null }, customer: UserModel): void {
  if (user?.id !== customer.id) throw new ErrorResponse(404);
}
