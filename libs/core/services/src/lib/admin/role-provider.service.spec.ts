/*
 * Runs RoleProvider against a fake server and a token subject that the tests drive by hand. Each
 * token that is pushed makes the provider clear the role and, if the token is valid, ask for the
 * permissions again. The tests answer that request and read the result from AccessList, which
 * PermissionGuard reads too.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import type { ActivatedRouteSnapshot } from '@angular/router';
import { BehaviorSubject } from 'rxjs';
import { AccessList, TokenStorage } from '../auth';
import { BrevaneDataStore } from '../data-store/brevane-data-store';
import { PermissionGuard } from './permission.guard';
import { RoleProvider } from './role-provider.service';

const signedIn = { isValid: () => true };
const signedOut = { isValid: () => false };

let tokens: BehaviorSubject<{ isValid(): boolean }>;
let server: HttpTestingController;

beforeEach(() => {
  // Starts signed out, so creating the provider sends no request.
  tokens = new BehaviorSubject(signedOut);
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      BrevaneDataStore,
      { provide: TokenStorage, useValue: { changes: tokens } },
    ],
  });
  server = TestBed.inject(HttpTestingController);
});
// Fails a test that leaves a request unexpected, such as one sent while signed out.
afterEach(() => server.verify());

const ask = () => server.expectOne('/api/userpermissions?include=content_type');

/** Each right as "<application>.<codename>". */
const rights = (...names: string[]) => ({
  data: names.map((name, place) => ({
    type: 'Permission',
    id: `${place}`,
    attributes: { codename: name.split('.')[1] },
    relationships: { content_type: { data: { type: 'ContentType', id: name.split('.')[0] } } },
  })),
  included: [...new Set(names.map((name) => name.split('.')[0]))].map((label) => ({
    type: 'ContentType',
    id: label,
    attributes: { app_label: label },
  })),
});

it('gives the role the rights of whoever is signed in, and nobody the rights of the one before', async () => {
  const roles = TestBed.inject(RoleProvider);
  const access = TestBed.inject(AccessList);
  const given: unknown[] = [];
  roles.parsedPermissionsEmitter.subscribe((abilities) => given.push(abilities));

  tokens.next(signedIn);
  ask().flush(rights('admin.add_logentry', 'store.view_order', 'admin.view_logentry'));
  // The abilities come through a promise, so they are not there yet when flush returns.
  await vi.waitFor(() =>
    expect(given).toEqual([{ admin: ['add_logentry', 'view_logentry'], store: ['view_order'] }]),
  );
  expect(access.can('userRole', 'admin', 'add_logentry')).toBe(true);

  tokens.next(signedOut);
  // No wait is needed here: the role is emptied in the same call that pushes the token.
  expect(access.can('userRole', 'admin', 'add_logentry')).toBe(false);

  tokens.next(signedIn);
  // The failure must end only this one load. The request after the next sign-in shows that the
  // provider still listens.
  ask().flush(null, { status: 500, statusText: 'Error' });
  expect(access.can('userRole', 'admin', 'add_logentry')).toBe(false);

  tokens.next(signedIn);
  const late = ask();
  // Signing out drops the pending request, or its answer would give the rights back.
  tokens.next(signedOut);
  expect(late.cancelled).toBe(true);
});

it.each([
  { data: { permission: 'admin', resource: 'add_logentry' }, opens: true },
  { data: { permission: 'admin', resource: 'delete_logentry' }, opens: false },
  { data: {}, opens: false },
])('opens a route with $data: $opens', ({ data, opens }) => {
  // Must come before the role is registered: creating the guard creates RoleProvider, which
  // empties the role at once.
  const guard = TestBed.inject(PermissionGuard);
  TestBed.inject(AccessList).register('userRole', { admin: ['add_logentry'] });
  expect(guard.canActivate({ data } as unknown as ActivatedRouteSnapshot)).toBe(opens);
});
