/*
 * Checks how the service turns the `clientUser` cookie into a user and back. A test that needs a
 * cookie writes it before it injects the service, because the constructor reads the cookie once
 * and, if it finds an id, sends a request at once.
 */
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import type { UserModel } from '@qov/core/users';
import { ClientUserService, type ClientUser } from './client-user.service';
import { BrevaneDataStore } from './data-store/brevane-data-store';

const GUEST = { first_name: 'Guest', data: {} };
const KNOWN = { id: '7', first_name: 'Ana', username: '52998224725', data: { theme: 'dark' } };

describe('ClientUserService', () => {
  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideHttpClientTesting(), BrevaneDataStore] });
    // An age of zero makes the browser drop the cookie, which would otherwise pass from one test
    // to the next.
    writeCookie('; Max-Age=0');
  });

  const writeCookie = (value: string) => (document.cookie = `clientUser=${value}; Path=/`);
  const readCookie = () => JSON.parse(decodeURIComponent(document.cookie.replace('clientUser=', '')));
  const held = ({ id, first_name, username, data }: UserModel) => ({ id, first_name, username, data });
  const request = () =>
    TestBed.inject(HttpTestingController).expectOne(({ url }) => url.startsWith('/api/user/7?'));

  // Broken JSON and `null` end in the service's `catch`. The other contents parse, but lack both
  // id and name, lack `data`, or have an object where a text is due.
  it.each([
    '',
    '{broken',
    'null',
    '5',
    '{"name":"x","data":{}}',
    '{"is_guest":false}',
    '{"first_name":"Ana"}',
    '{"first_name":{"a":1},"data":{}}',
  ])('makes a guest of the cookie "%s"', (cookie) => {
    if (cookie) writeCookie(cookie);
    const { clientUser } = TestBed.inject(ClientUserService);
    expect(readCookie()).toEqual(GUEST);
    expect(held(clientUser)).toEqual(GUEST);
  });

  it('knows a returning user from the cookie, and better once the server answers', () => {
    // Not all members of a record can be written.
    writeCookie(encodeURIComponent(JSON.stringify({ ...KNOWN, name: 'x', is_guest: true })));
    const service = TestBed.inject(ClientUserService);
    expect(held(service.clientUser)).toEqual(KNOWN);
    request().flush({
      data: { type: 'User', id: '7', attributes: { first_name: 'Ana Maria', data: { x: 1 } } },
    });
    // The record from the server replaces the first one, so the `username` that the answer lacks
    // is gone. Its `data` of x: 1 gives way to that of the cookie.
    expect(held(service.clientUser)).toEqual({ id: '7', first_name: 'Ana Maria', data: KNOWN.data });
  });

  it('writes the user back and tells those who listen', () => {
    const service = TestBed.inject(ClientUserService);
    const told: ClientUser[] = [];
    service.clientCookieChange.subscribe((cookie) => told.push(cookie));
    Object.assign(service.clientUser, KNOWN);
    service.updateCookie();
    expect(told).toEqual([KNOWN]);
    expect(readCookie()).toEqual(KNOWN);
  });
});
