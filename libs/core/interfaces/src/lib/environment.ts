import { InjectionToken } from '@angular/core';

/** The Firebase project that the build reports to. */
export interface FirebaseConfig {
  apiKey: string;
  authDomain: string;
  projectId: string;
  storageBucket: string;
  messagingSenderId: string;
  appId: string;
  measurementId: string;
}

/** The settings that are fixed when the app is built. */
export interface Environment {
  production: boolean;
  /** The API's scheme and host, without a slash at the end. */
  apiPath: string;
  /** Takes the place of `apiPath` on Android, for everything but the shop's style sheet. */
  apiPathAndroid: string | null;
  version: string;
  /** Builds without it never load Firebase in a browser. */
  firebaseConfig: FirebaseConfig | null;
  /** Where the shop is, in degrees: drivers' distances start here when their phone does not tell its place. */
  home: { lat: number; lng: number };
}

export const ENVIRONMENT = new InjectionToken<Environment>('ENVIRONMENT');
