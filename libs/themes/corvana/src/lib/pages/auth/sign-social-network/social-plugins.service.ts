import { Injectable } from '@angular/core';

interface GoogleAnswer {
  accessToken?: string;
  /** Seconds since 1970. */
  expires?: number;
}

interface FacebookAnswer {
  /** "connected" once the customer has agreed. */
  status: string;
  /** `expiresIn` counts seconds. */
  authResponse?: { accessToken: string; expiresIn: number | string };
}

interface GooglePlugin {
  signIn(options: { scopes: string; offline: boolean }): Promise<GoogleAnswer>;
}

interface FacebookPlugin {
  signIn(options: { permissions: string[] }): Promise<FacebookAnswer>;
}

/**
 * The native sign-in with social networks. The phone's native project registers the plug-ins by these names.
 * This app doesn't use it.
 */
@Injectable({ providedIn: 'root' })
export class SocialPlugins {
  async google(): Promise<GoogleAnswer> {
    const { registerPlugin } = await import('@capacitor/core');
    const plugin = registerPlugin<GooglePlugin>('GoogleSignIn');
    return plugin.signIn({ scopes: 'profile email', offline: true });
  }

  async facebook(): Promise<FacebookAnswer> {
    const { registerPlugin } = await import('@capacitor/core');
    const plugin = registerPlugin<FacebookPlugin>('FacebookSignIn');
    return plugin.signIn({ permissions: ['email', 'public_profile'] });
  }
}
