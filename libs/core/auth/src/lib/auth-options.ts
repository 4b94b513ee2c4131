import { InjectionToken } from '@angular/core';

type AuthForm = 'login' | 'logout' | 'register' | 'requestPassword' | 'resetPassword';

export interface AuthFormOptions {
  /** The name of the strategy that sends the form. */
  strategy: string;
}

/** The settings of the forms with which people get into the app and out of it. */
export const AUTH_OPTIONS = new InjectionToken<{ forms: Record<AuthForm, AuthFormOptions> }>('AUTH_OPTIONS', {
  factory: () => {
    const options = { strategy: 'email' };
    return {
      forms: {
        login: options,
        logout: options,
        register: options,
        requestPassword: options,
        resetPassword: options,
      },
    };
  },
});
