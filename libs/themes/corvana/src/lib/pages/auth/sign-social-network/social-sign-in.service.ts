import { inject, Injectable } from '@angular/core';
import type { SocialSignIn } from '@qov/core/services';
import { SocialPlugins } from './social-plugins.service';

/** What the server wants in place of a name and a password. */
export interface SocialRequest {
  social: SocialSignIn;
}

const HOUR = 3600;

/** Asks a social network who the customer is. Answers nothing where he, or the network, does not want to tell. */
@Injectable({ providedIn: 'root' })
export class SocialSignInService {
  private readonly plugins = inject(SocialPlugins);

  async google(): Promise<SocialRequest | undefined> {
    const { accessToken, expires } = await this.plugins.google();
    if (!accessToken) return undefined;
    return request('google', accessToken, expires ? expires * 1000 : inSeconds(HOUR));
  }

  async facebook(): Promise<SocialRequest | undefined> {
    const { status, authResponse } = await this.plugins.facebook();
    if (status !== 'connected' || !authResponse) return undefined;
    const { accessToken, expiresIn } = authResponse;
    return request('facebook', accessToken, inSeconds(parseInt(String(expiresIn), 10)));
  }
}

const inSeconds = (seconds: number) => Date.now() + seconds * 1000;

function request(network: string, token: string, expiry: number): SocialRequest {
  // An expiry that is no date goes out as null.
  const attributes = { token, expires_at: new Date(expiry) };
  return {
    social: {
      url: `/api/social-network/social-account/sign_${network}_account/`,
      body: { data: { type: 'SocialAccount', attributes } },
    },
  };
}
