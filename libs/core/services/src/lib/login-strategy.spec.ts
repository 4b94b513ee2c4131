/*
 * Tests LoginStrategy through AuthService, as the app reaches it, with a fake HTTP backend and a
 * fake router. Each case starts one operation by way of run, which answers the single request and
 * hands back the result together with that request, so that a test can check what was sent and
 * what came of it.
 */
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { AUTH_STRATEGIES, AuthService, type AuthResult } from './auth';
import { LoginStrategy } from './login-strategy';

type Operation =
  'authenticate' | 'register' | 'requestPassword' | 'resetPassword' | 'logout' | 'refreshToken';

/**
 * Only the middle part carries data, as base64 JSON; "h" and "s" merely fill the places of a
 * token's header and signature.
 */
const tokenWith = (payload: object) => `h.${btoa(JSON.stringify(payload))}.s`;
const TOKEN = tokenWith({ user_id: 7 });
/**
 * Shared by all tests, hence cleared before each one: otherwise the calls of an earlier refusal
 * would be counted again.
 */
const navigate = vi.fn();

describe('LoginStrategy', () => {
  beforeEach(() => {
    navigate.mockClear();
    TestBed.configureTestingModule({
      providers: [
        provideHttpClientTesting(),
        { provide: Router, useValue: { navigate } },
        { provide: AUTH_STRATEGIES, useValue: [LoginStrategy.setup({ name: 'email' })] },
      ],
    });
  });

  /** Runs an operation against a server that answers with this body and status. */
  function run(operation: Operation, data: unknown, body: object | string | null, status = 200) {
    const results: AuthResult[] = [];
    TestBed.inject(AuthService)
      [operation]('email', data)
      .subscribe((result) => results.push(result));
    // Fails unless exactly one request is open. The subscription above must come first, since
    // HttpClient sends nothing before it.
    const exchange = TestBed.inject(HttpTestingController).expectOne(() => true);
    exchange.flush(body, { status, statusText: 'x' });
    // A refusal, too, must arrive as one ordinary result: the strategy turns errors into values.
    expect(results).toHaveLength(1);
    return { ...results[0]!, request: exchange.request };
  }

  it('signs in with the token of the answer', () => {
    const data = { username_or_email: '52998224725', password: 'x' };
    const { request, ...result } = run('authenticate', data, { data: { token: TOKEN } });
    expect(request).toMatchObject({ method: 'POST', url: '/api/token/', body: data });
    expect(request.headers.get('Content-Type')).toBe('application/vnd.api+json');
    expect(result).toMatchObject({
      success: true,
      redirect: '/',
      messages: ['Você foi logado com sucesso.'],
    });
    // The payload is decoded from the token, so the 7 put into TOKEN comes back as a number.
    expect(result.token?.payload?.user_id).toBe(7);
  });

  it('does not wait for ever when the server is silent', () => {
    // The empty answer makes this sign-in fail, which doesn't matter here: only the request is
    // looked at.
    expect(run('authenticate', {}, {}).request.timeout).toBeLessThan(60_000);
  });

  it('stays on the screen while a second factor is missing, and passes on what the server says', () => {
    const token = tokenWith({ user_id: 7, two_factor_authentication_authorized: false });
    const result = run('authenticate', {}, { data: { token, messages: ['Digite o código'] } });
    // The redirect is null because the default settings hold no tfa_required, not because the
    // sign-in failed.
    expect(result).toMatchObject({ success: true, redirect: null, messages: ['Digite o código'] });
  });

  // The columns are the operation, its argument, then the expected method, address and body. A
  // social sign-in replaces both address and body, a password reset without data sends {}, and a
  // logout without a body shows up as null in Angular's request.
  it.each<[Operation, unknown, string, string, unknown]>([
    ['authenticate', { social: { url: '/api/social/', body: { a: 1 } } }, 'POST', '/api/social/', { a: 1 }],
    ['register', { a: 1 }, 'POST', '/api/user/sign-up/', { a: 1 }],
    ['requestPassword', { a: 1 }, 'POST', '/api/user/forget-password/', { a: 1 }],
    ['resetPassword', undefined, 'POST', '/api/user/reset-password/', {}],
    ['logout', undefined, 'DELETE', 'logout', null],
    ['refreshToken', { a: 1 }, 'POST', 'refresh-token', { a: 1 }],
  ])('sends %s (%j) as %s to %s', (operation, data, method, url, body) => {
    const { request, success } = run(operation, data, { data: {} });
    expect({ success, method: request.method, url: request.url, body: request.body }).toEqual({
      success: true,
      method,
      url,
      body,
    });
  });

  // A sign-up needs no token by default: the result still holds a token object, but one that isn't
  // valid.
  it.each([{}, { token: null }])('takes %j for a sign-up that signs nobody in', (data) => {
    const { success, token } = run('register', {}, { data });
    expect([success, token?.isValid()]).toEqual([true, false]);
  });

  // Only the first member of the body counts, so the "x" under email never shows. Of the two error
  // documents, the second has no detail and drops out.
  it.each([
    [
      'a list of reasons',
      { username: ['CPF já cadastrado.', 'Outro'], email: ['x'] },
      ['CPF já cadastrado.', 'Outro'],
    ],
    ['one text', { detail: 'Sem acesso' }, ['Sem acesso']],
    ['error documents', { errors: [{ detail: 'Inválido', status: '400' }, { status: '400' }] }, ['Inválido']],
    ['no reason', {}, []],
    ['a page instead of JSON', '<html>', []],
  ])('tells why the server refuses, given %s', (_case, body, errors) => {
    expect(run('register', {}, body, 400)).toMatchObject({ success: false, errors, redirect: null });
  });

  // The first two cases throw a plain Error, whose own message is replaced by the general text; a
  // malformed token keeps its message.
  it.each<[Operation, string, object | null, string]>([
    ['authenticate', 'no token', { data: {} }, 'Something went wrong.'],
    ['register', 'an empty body', null, 'Something went wrong.'],
    ['register', 'a token that is none', { data: { token: 'abc' } }, 'O servidor enviou um acesso inválido.'],
  ])('fails to %s when the server answers with %s', (operation, _case, body, error) => {
    expect(run(operation, {}, body)).toMatchObject({ success: false, errors: [error] });
  });

  it.each([
    [432, {}, [['/auth/expired-password']]],
    [433, { email: 'a@b.c' }, [['/auth/verify-email'], { queryParams: { email: 'a@b.c' } }]],
    [433, {}, [['/auth/verify-email'], { queryParams: {} }]],
  ])('leads on to the page for the refusal %i (%j)', (status, data, target) => {
    expect(run('authenticate', data, {}, status).success).toBe(false);
    // Comparing the whole list of calls also proves that only one page was opened.
    expect(navigate.mock.calls).toEqual([target]);
  });
});
