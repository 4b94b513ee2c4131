import type { Environment } from '@qov/core/interfaces';
import { version } from '../../package.json';

/** What each shop sets for its own build. */
export const shop: Omit<Environment, 'production'> = {
  // The demo shop serves the app and the API from one place. On a phone, name the server here.
  apiPath: location.origin,
  apiPathAndroid: null,
  version,
  firebaseConfig: null,
  home: { lat: -23.6042, lng: -46.6413 },
};
