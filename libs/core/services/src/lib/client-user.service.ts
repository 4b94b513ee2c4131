import { DOCUMENT, inject, Injectable } from '@angular/core';
import { UserModel } from '@qov/core/users';
import { Subject } from 'rxjs';
import { BrevaneDataStore } from './data-store/brevane-data-store';

/** The user data in a cookie. A visitor without an account has no id. */
export interface ClientUser {
  id?: string;
  first_name: string;
  username?: string;
  data: Record<string, unknown>;
}

const COOKIE = 'clientUser';
const THIRTY_DAYS = 30 * 24 * 60 * 60;
const FIELDS =
  'id,first_name,middle_name,last_name,username,email,mobile,is_staff,created,updated,extra_data,last_login,data';

/** The user in a cookie; null for other content, which other websites of the shop's domain may write there. */
function userIn(cookie: Partial<Record<keyof ClientUser, unknown>>): ClientUser | null {
  const { id, first_name, username, data } = cookie;
  const isUser =
    [id, first_name, username].every((text) => text == null || typeof text === 'string') &&
    (id || first_name) &&
    typeof data === 'object' &&
    data !== null;
  return isUser ? ({ id, first_name, username, data } as ClientUser) : null;
}

/** The user from a cookie: a visitor without an account until `updateCookie` writes a user. */
@Injectable({ providedIn: 'root' })
export class ClientUserService {
  private readonly document = inject(DOCUMENT);
  private readonly store = inject(BrevaneDataStore);
  private readonly written = new Subject<ClientUser>();

  clientUser: UserModel;
  readonly clientCookieChange = this.written.asObservable();

  constructor() {
    const known = this.read() ?? this.write({ first_name: 'Guest', data: {} });
    // A record's own `data` starts empty, whatever it is made from.
    this.clientUser = Object.assign(this.store.createRecord(UserModel, { ...known }), { data: known.data });
    if (known.id) this.loadRecord(known.id, known.data);
  }

  private loadRecord(id: string, data: ClientUser['data']): void {
    this.store.findRecord(UserModel, id, { fields: FIELDS }).subscribe({
      next: (user) => (this.clientUser = Object.assign(user, { data })),
      // The user from the cookie stays.
      error: () => {},
    });
  }

  private read(): ClientUser | null {
    const entry = this.document.cookie.split('; ').find((cookie) => cookie.startsWith(`${COOKIE}=`));
    if (!entry) return null;
    try {
      return userIn(JSON.parse(decodeURIComponent(entry.slice(COOKIE.length + 1))));
    } catch {
      return null;
    }
  }

  private write(user: ClientUser): ClientUser {
    const value = encodeURIComponent(JSON.stringify(user));
    this.document.cookie = `${COOKIE}=${value}; Max-Age=${THIRTY_DAYS}; Path=/; SameSite=Strict`;
    return user;
  }

  // This app doesn't use the members below.

  updateCookie(): void {
    const { id, first_name, username, data } = this.clientUser;
    this.written.next(this.write({ id, first_name, username, data }));
  }
}
