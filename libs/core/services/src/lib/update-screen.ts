import { InjectionToken } from '@angular/core';

/** The texts and links for the user of an outdated app. */
export interface UpdateAdvice {
  header: string;
  message: string;
  button: string;
  /** The app's page in each app store. The button leads there only if both are given. */
  appUrlAndroid?: string;
  appUrlIos?: string;
}

/** Covers an outdated app with a screen that can't be closed. */
export const UPDATE_SCREEN = new InjectionToken<(advice: UpdateAdvice) => Promise<void>>('UPDATE_SCREEN');
