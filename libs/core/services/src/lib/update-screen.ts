import { InjectionToken, type Type } from '@angular/core';

/**
 * Loads the screen that covers an outdated app. It is shown as a modal that cannot be closed, and offers
 * the way to the phone's store when it gets both addresses, `appUrlAndroid` and `appUrlIos`.
 */
export const UPDATE_SCREEN = new InjectionToken<() => Promise<Type<unknown>>>('UPDATE_SCREEN');
