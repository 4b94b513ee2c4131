import { inject, Injectable } from '@angular/core';
import type { SocialSignIn } from '@qov/core/services';
import { SocialPlugins } from './social-plugins.service';

/** The request to sign in with a social network instead of a name and a password. */
export interface SocialRequest {
  social: SocialSignIn;
}

const HOUR = 3600;

/**
 * Signs the customer in at a social network. Resolves to undefined when the customer or the network refuses.
 * This app doesn't use it.
 */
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
  // JSON turns an invalid date into null.
  const attributes = { token, expires_at: new Date(expiry) };
  return {
    social: {
      url: `/api/social-network/social-account/sign_${network}_account/`,
      body: { data: { type: 'SocialAccount', attributes } },
    },
  };
}
