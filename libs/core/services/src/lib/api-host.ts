import { inject } from '@angular/core';
import { ENVIRONMENT } from '@qov/core/interfaces';
import { Platform } from '@ionic/angular/platform';

const SCHEME = /^[a-z][a-z\d+.-]*:/i;

export function isAbsolute(url: string): boolean {
  return SCHEME.test(url);
}

/** The scheme and host to which every API path is sent. */
export function apiHost(): string {
  const { apiPath, apiPathAndroid } = inject(ENVIRONMENT);
  return (inject(Platform).is('android') && apiPathAndroid) || apiPath;
}

/** Whether a request goes to the API: no other server may get the sign-in token and the chosen store. */
export function goesToApi(url: string): boolean {
  return !isAbsolute(url) || new URL(url).origin === new URL(apiHost()).origin;
}
