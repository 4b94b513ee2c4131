/*
 * Sends the account operations to the server and turns every outcome into an AuthResult. Each
 * operation picks its settings by name, goes through request, and is then mapped by succeed, with
 * a token read by tokenOf where one is expected. Whatever is thrown on the way, by HTTP or by the
 * mapping itself, ends in handleResponseError, so subscribers receive a result with success false
 * instead of an error.
 */
import { HttpClient, HttpErrorResponse, type HttpResponse } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { whyFailed, wordsIn } from '@qov/core/data';
import { catchError, map, of, type Observable } from 'rxjs';
import { ANSWER_TIMEOUT_MS } from './answer-timeout';
import type { AuthResult } from './auth/auth-result';
import { AuthStrategy, type StrategyName, type StrategySetup } from './auth/auth-strategy';
import { type AuthToken, MalformedTokenError } from './auth/auth-token';
import type { Partly } from './auth/merge-settings';
import { LoginStrategyOptions, type Operation } from './login-strategy-options';

/** The request that signs in with a social network. */
export interface SocialSignIn {
  /**
   * Used as it stands, without baseEndpoint in front.
   */
  url: string;
  body: unknown;
}

type Answer = HttpResponse<unknown>;

const PASSWORD_EXPIRED = 432;
const EMAIL_UNVERIFIED = 433;

export const passwordStrategyOptions = new LoginStrategyOptions();

/** Signs in, signs up and changes passwords at the shop's server. */
@Injectable({ providedIn: 'root' })
export class LoginStrategy extends AuthStrategy<LoginStrategyOptions> {
  private readonly http = inject(HttpClient);
  private readonly router = inject(Router);

  constructor() {
    super(passwordStrategyOptions);
  }

  /**
   * Pairs the class with its options for the AUTH_STRATEGIES list. The name given here is the one
   * that callers pass to AuthService; settings left out need no mention.
   */
  static setup(options: StrategyName & Partly<LoginStrategyOptions>): StrategySetup<LoginStrategyOptions> {
    return [LoginStrategy, options];
  }

  authenticate(data?: { social?: SocialSignIn; email?: string }): Observable<AuthResult> {
    // Takes the shorter path of requestToken, which neither looks at the second factor nor opens a
    // page after a refusal.
    if (data?.social) return this.socialNetworkAuthenticate(data.social);
    return this.request('login', data).pipe(
      map((answer) => {
        const token = this.tokenOf(answer, 'login');
        // With the default settings, tokenOf lets an answer without a token pass, as a sign-up may
        // have none. A sign-in can't do without, so it is checked here; the throw lands in
        // catchError below.
        if (!token.payload) throw new Error('The server sent no token');
        const { success, tfa_required } = this.settings.login.redirect;
        // Only an explicit false counts: a token that doesn't mention the second factor is taken
        // as complete.
        const lacksSecondFactor = token.payload.two_factor_authentication_authorized === false;
        // The redirect must follow the spread, since succeed has already set the one for a full
        // sign-in. While the second factor is missing, tfa_required applies, or null to stay on
        // the screen.
        return {
          ...this.succeed('login', answer, token),
          redirect: lacksSecondFactor ? (tfa_required ?? null) : success,
        };
      }),
      catchError((failure) => {
        // The page opens in addition to the failed result, which the caller still receives. The
        // address typed in goes along for the page that verifies it.
        this.openRefusalPage(failure, data?.email);
        return of(this.handleResponseError(failure, 'login'));
      }),
    );
  }

  socialNetworkAuthenticate({ url, body }: SocialSignIn): Observable<AuthResult> {
    return this.requestToken('login', body, url);
  }

  register(data?: unknown): Observable<AuthResult> {
    return this.requestToken('register', data);
  }

  requestPassword(data?: unknown): Observable<AuthResult> {
    return this.requestAnswer('requestPass', data);
  }

  /**
   * The default {} gives the request a body and with it the JSON:API content type, even when the
   * caller passes nothing.
   */
  resetPassword(data: unknown = {}): Observable<AuthResult> {
    return this.requestAnswer('resetPass', data);
  }

  logout(): Observable<AuthResult> {
    return this.requestAnswer('logout');
  }

  handleResponseError(failure: unknown, operation: Operation): AuthResult {
    return {
      success: false,
      response: failure,
      redirect: this.settings[operation].redirect.failure,
      errors: this.errorsOf(failure),
      messages: [],
    };
  }

  private requestToken(operation: Operation, body: unknown, url?: string): Observable<AuthResult> {
    // The mapping stands before catchError so that an empty answer or a bad token, thrown by
    // tokenOf, also becomes a failed result.
    return this.request(operation, body, url).pipe(
      map((answer) => this.succeed(operation, answer, this.tokenOf(answer, operation))),
      catchError((failure) => of(this.handleResponseError(failure, operation))),
    );
  }

  private requestAnswer(operation: Operation, body?: unknown): Observable<AuthResult> {
    return this.request(operation, body).pipe(
      map((answer) => this.succeed(operation, answer)),
      catchError((failure) => of(this.handleResponseError(failure, operation))),
    );
  }

  private request(operation: Operation, body: unknown, url?: string): Observable<Answer> {
    const { method, endpoint } = this.settings[operation];
    // A request without a body, such as a logout, names no content type of its own, and neither
    // does a token refresh.
    const typed = body !== undefined && operation !== 'refreshToken';
    // "none" makes the interceptor send no token: with an outdated one, the server would refuse the sign-in.
    const anonymous = operation === 'login';
    // A given url replaces base and endpoint together. The whole response is observed, not just
    // its body, because AuthResult passes it on.
    return this.http.request(method, url ?? this.settings.baseEndpoint + endpoint, {
      body,
      headers: {
        ...(typed && { 'Content-Type': 'application/vnd.api+json' }),
        ...(anonymous && { Authorization: 'none' }),
      },
      observe: 'response',
      timeout: ANSWER_TIMEOUT_MS,
    });
  }

  private succeed(operation: Operation, response: Answer, token?: AuthToken): AuthResult {
    const { redirect, defaultMessages } = this.settings[operation];
    const { key, getter } = this.settings.messages;
    // The defaults step in only when the answer has no messages at all: an empty list from the
    // server stays empty.
    const messages = getter(response.body, key) ?? defaultMessages;
    return { success: true, response, redirect: redirect.success, errors: [], messages, token };
  }

  private tokenOf({ body }: Answer, operation: Operation): AuthToken {
    if (!body) throw new Error('The server sent an empty answer');
    const { class: Token, key, getter } = this.settings.token;
    // With the default key "data.token", the text is taken from body.data.token. It may be
    // undefined, which gives a token without a payload.
    const token = new Token(getter(body, key));
    // Off for each operation by default. Where the setup turns it on, a missing or expired token
    // makes the whole operation fail.
    if (this.settings[operation].requireValidToken && !token.isValid()) throw new MalformedTokenError();
    return token;
  }

  /**
   * Shows the server's reasons or the token's message. Other errors, such as the plain ones thrown
   * in this class, get a general text, so their wording never reaches the result's errors.
   */
  private errorsOf(failure: unknown): string[] {
    if (failure instanceof HttpErrorResponse) return textsIn(this.settings.errors.getter(failure));
    if (failure instanceof MalformedTokenError) return [failure.message];
    return ['Something went wrong.'];
  }

  /**
   * Opens the CMS page for an expired password or an unverified e-mail address. If staff have written none, the
   * customer sees the "not found" page.
   */
  private openRefusalPage(failure: unknown, email?: string): void {
    const { status } = whyFailed(failure);
    if (status === PASSWORD_EXPIRED) void this.router.navigate(['/auth/expired-password']);
    if (status === EMAIL_UNVERIFIED)
      void this.router.navigate(['/auth/verify-email'], { queryParams: email ? { email } : {} });
  }

  // This app doesn't use the members below.

  refreshToken(data?: unknown): Observable<AuthResult> {
    return this.requestToken('refreshToken', data);
  }
}

/** One text for each reason; a reason that is an object tells it in `detail`. */
function textsIn(reasons: unknown): string[] {
  // Must come first: Object.values would split a text into its letters.
  if (typeof reasons === 'string') return [reasons];
  // Undefined, when the body held no reasons, gives an empty list. From [{ detail: "A" }, {
  // status: "400" }, "B"] come "A" and "B", as the empty text of the second is filtered out.
  return Object.values(reasons ?? {})
    .map((reason: unknown) =>
      wordsIn(reason instanceof Object ? (reason as { detail?: unknown }).detail : reason),
    )
    .filter(Boolean);
}
