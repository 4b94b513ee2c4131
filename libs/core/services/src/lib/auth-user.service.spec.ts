/*
 * Runs `AuthUserService` against a fake HTTP backend and records in `seen` the first name, or
 * null, of each user it publishes. A test stores a token through `open`, then settles the requests
 * by hand with `answer` or `refuse`. The order and number of values in `seen` matter as much as
 * their content: a surplus null would tell subscribers that nobody is signed in.
 */
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { AuthToken, TokenStorage } from './auth';
import { AuthUserService } from './auth-user.service';
import { BrevaneDataStore } from './data-store/brevane-data-store';

/**
 * Only the middle part carries data. `exp` is in seconds: 4e9 lies far in the future, and 1 is
 * long past.
 */
const tokenOf = (user_id: string, exp = 4e9) =>
  new AuthToken(`h.${btoa(JSON.stringify({ user_id, exp }))}.s`);

describe('AuthUserService', () => {
  let seen: (string | null)[];

  beforeEach(() => {
    localStorage.clear();
    TestBed.configureTestingModule({ providers: [provideHttpClientTesting(), BrevaneDataStore] });
    seen = [];
  });

  // The token is set before the service is created, so the service finds it as a stored one.
  // `seen` subscribes after that and still gets the latest value, which is replayed.
  function open({ token = new AuthToken() } = {}) {
    const tokens = TestBed.inject(TokenStorage);
    tokens.set(token);
    const users = TestBed.inject(AuthUserService);
    users.userChanges.subscribe((user) => seen.push(user && user.first_name));
    return { tokens, users };
  }

  // `match` also takes the requests out of the controller, so each call returns only those sent
  // since the last one. The `?` keeps user 7 apart from 70.
  const requestsFor = (id: string) =>
    TestBed.inject(HttpTestingController).match(({ url }) => url.startsWith(`/api/user/${id}?`));

  function answer(id: string, first_name: string) {
    const [request, ...others] = requestsFor(id);
    expect(others).toEqual([]);
    request!.flush({ data: { type: 'User', id, attributes: { first_name } } });
  }

  // Status 0 stands for a network failure: no response comes at all.
  const refuse = (id: string, status: number, body: object | string = {}) =>
    status
      ? requestsFor(id)[0]!.flush(body, { status, statusText: 'x' })
      : requestsFor(id)[0]!.error(new ProgressEvent('error'));

  it('is silent until the user of the stored token has come', () => {
    open({ token: tokenOf('7') });
    expect(seen).toEqual([]);
    answer('7', 'Ana');
    expect(seen).toEqual(['Ana']);
  });

  it.each([
    { when: 'there is no token', token: new AuthToken(), ends: 0 },
    { when: 'the token has expired', token: tokenOf('7', 1), ends: 1 },
  ])('knows at once that nobody is signed in when $when: $ends sessions end', ({ token, ends }) => {
    const { tokens, users } = open({ token });
    const ended = vi.fn();
    // An expired token ends the session inside `open`, so this late spy is called only because
    // `sessionEnded` replays.
    users.sessionEnded.subscribe(ended);
    expect([seen, tokens.get().value]).toEqual([[null], '']);
    expect(ended).toHaveBeenCalledTimes(ends);
    expect(requestsFor('7')).toEqual([]);
  });

  it('drops what others have typed into the sign-up when somebody signs in', () => {
    Object.assign(sessionStorage, { sign_up: 'a visitor', sign_up7: 'Ana', sign_up8: 'João' });
    open({ token: tokenOf('7') });
    // The entry without an id goes too, as it can't be told whose it is.
    expect({ ...sessionStorage }).toEqual({ sign_up7: 'Ana' });
    // `beforeEach` empties only `localStorage`.
    sessionStorage.clear();
  });

  it.each([401, 404])('lets the user go on as a visitor when the server answers %i', (status) => {
    const kept = { warehouse_id: '2', onboarding: 'done', askedOrders: '[]' };
    Object.assign(localStorage, kept, { historySearch: 'vinho' });
    const { users } = open({ token: tokenOf('7') });
    const ended = vi.fn();
    users.sessionEnded.subscribe(ended);
    refuse('7', status);
    expect(seen).toEqual([null]);
    expect(ended).toHaveBeenCalledOnce();
    expect({ ...localStorage }).toEqual(kept);
  });

  it('keeps the token of a user who may not read their own record', () => {
    const { tokens } = open({ token: tokenOf('7') });
    // Unlike 401 and 404, this status doesn't end the session: null is published, but the token
    // stays.
    refuse('7', 403);
    expect([seen, tokens.get().isValid()]).toEqual([[null], true]);
  });

  describe('after a failure of the server', () => {
    const networkReturns = () => window.dispatchEvent(new Event('online'));

    function openInVain() {
      const service = open({ token: tokenOf('7') });
      refuse('7', 503);
      expect(requestsFor('7')).toEqual([]);
      return service;
    }

    it('finds the user as soon as the server is back', () => {
      openInVain();
      networkReturns();
      refuse('7', 0);
      networkReturns();
      // A 404 with a page of HTML doesn't count as a refusal, so the retries go on. The repeated
      // failures publish no further null.
      refuse('7', 404, '<h1>The page of a proxy</h1>');
      networkReturns();
      answer('7', 'Ana');
      expect(seen).toEqual([null, 'Ana']);
    });

    it('gives up once the server refuses the user', () => {
      openInVain();
      networkReturns();
      refuse('7', 401);
      networkReturns();
      expect(requestsFor('7')).toEqual([]);
      // The first null comes from the 503, the second from the end of the session.
      expect(seen).toEqual([null, null]);
    });

    it('loads a user who signs in again without a wait', () => {
      // After the failure no user is awaited, so the same id is asked for again at once.
      openInVain().tokens.set(tokenOf('7'));
      answer('7', 'Ana');
      expect(seen).toEqual([null, 'Ana']);
    });

    it('forgets the user when they sign out or somebody else signs in', () => {
      const { tokens } = openInVain();
      tokens.clear();
      networkReturns();
      expect(requestsFor('7')).toEqual([]);

      tokens.set(tokenOf('7'));
      refuse('7', 503);
      tokens.set(tokenOf('8'));
      networkReturns();
      expect(requestsFor('7')).toEqual([]);
      answer('8', 'Bia');
      // The nulls come from the first 503, the sign-out and the second 503. The change to user 8
      // publishes none.
      expect(seen).toEqual([null, null, null, 'Bia']);
    });
  });

  it('emits the settled user once the request for a new one has succeeded or failed', () => {
    const { tokens, users } = open();
    const known = vi.fn();
    tokens.set(tokenOf('7'));
    users.settledUser.subscribe((user) => known(user?.first_name));
    // `settledUser` must not hand out the replayed null while the request for user 7 runs.
    expect(known).not.toHaveBeenCalled();
    answer('7', 'Ana');
    tokens.set(tokenOf('8'));
    users.settledUser.subscribe(known);
    refuse('8', 503);
    expect(known.mock.calls).toEqual([['Ana'], [null]]);
  });

  it('asks once for the user whom both a new token and the sign-in screen call for', () => {
    const { tokens, users } = open();
    tokens.set(tokenOf('7'));
    // The token holds the id as text and this call passes a number; both must count as one user.
    users.loadUser(7);
    answer('7', 'Ana');
    expect(seen).toEqual([null, 'Ana']);
  });

  it.each<[string, (service: ReturnType<typeof open>) => void]>([
    ['the token is cleared', ({ tokens }) => tokens.clear()],
    ['a screen signs the user out', ({ users }) => users.setUser(null)],
  ])('cancels the request for a user when %s', (_case, signOut) => {
    const service = open({ token: tokenOf('7') });
    const [request] = requestsFor('7');
    signOut(service);
    expect(request!.cancelled).toBe(true);
    expect(seen).toEqual([null]);
  });

  it('shows only the newer of two users', () => {
    const { tokens } = open({ token: tokenOf('7') });
    const [first] = requestsFor('7');
    tokens.set(tokenOf('8'));
    answer('8', 'Bia');
    expect(first!.cancelled).toBe(true);
    expect(seen).toEqual(['Bia']);
  });
});
