import { InjectionToken } from '@angular/core';

interface FormOptions {
  /** The name of the strategy that sends the form. */
  strategy: string;
}

/** Which messages a screen of the back office shows after a request. */
interface MessageOptions extends FormOptions {
  showMessages: { success: boolean; error: boolean };
}

/** Milliseconds for which a screen of the back office stays after a success. */
interface RedirectOptions extends FormOptions {
  redirectDelay: number;
}

/** A link below the sign-in form to another way to sign in: an outside URL (`url`) or a route of the app (`link`). */
export interface SocialLink {
  title: string;
  icon?: string;
  target?: string;
  url?: string;
  link?: string;
}

export interface AuthOptions {
  forms: {
    login: MessageOptions & RedirectOptions & { rememberMe: boolean; socialLinks: readonly SocialLink[] };
    logout: RedirectOptions;
    register: FormOptions;
    requestPassword: MessageOptions;
    resetPassword: MessageOptions & RedirectOptions;
    /** The checks of the e-mail and password fields in the back office's sign-in screens. */
    validation: {
      email: { required: boolean };
      password: { required: boolean; minLength: number; maxLength: number };
    };
  };
}

/** The settings of the forms for signing in, up and out, and for new passwords. */
export const AUTH_OPTIONS = new InjectionToken<AuthOptions>('AUTH_OPTIONS', {
  factory: () => {
    const strategy = 'email';
    const showMessages = { success: true, error: true };
    return {
      forms: {
        login: { strategy, showMessages, redirectDelay: 500, rememberMe: true, socialLinks: [] },
        logout: { strategy, redirectDelay: 0 },
        register: { strategy },
        requestPassword: { strategy, showMessages },
        resetPassword: { strategy, showMessages, redirectDelay: 2000 },
        validation: {
          email: { required: true },
          password: { required: true, minLength: 6, maxLength: 128 },
        },
      },
    };
  },
});
