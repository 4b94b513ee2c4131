import { InjectionToken } from '@angular/core';

/** What an outdated app tells its user. */
export interface UpdateAdvice {
  header: string;
  message: string;
  button: string;
  /** Where phones get the new version. Without both addresses there is no way on from there. */
  appUrlAndroid?: string;
  appUrlIos?: string;
}

/** Covers an outdated app for good. */
export const UPDATE_SCREEN = new InjectionToken<(advice: UpdateAdvice) => Promise<void>>('UPDATE_SCREEN');
