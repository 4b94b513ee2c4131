import type { Environment } from '@qov/core/interfaces';
import { version } from '../../package.json';

/** The settings that each shop makes for its own build. */
export const shop: Omit<Environment, 'production'> = {
  // The phone app's page names the server in a meta tag; a browser loads the app from the server itself.
  apiPath: document.querySelector<HTMLMetaElement>('meta[name="api-host"]')?.content ?? location.origin,
  apiPathAndroid: null,
  version,
  firebaseConfig: null,
  home: { lat: -23.6042, lng: -46.6413 },
};
