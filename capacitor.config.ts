import { existsSync } from 'node:fs';
import type { CapacitorConfig } from '@capacitor/cli';
import packageFile from './package.json' with { type: 'json' };

/** The host of the shop's website, as "loja.example". Its links open in the app; without a host none do. */
export const websiteHost = '';

/** The shop's own Firebase files. Without them, the plug-ins of Firebase would end the app at its launch. */
export const firebaseFiles = {
  android: 'firebase/google-services.json',
  ios: 'firebase/GoogleService-Info.plist',
};

const pluginsWith = (firebaseFile: string) =>
  Object.keys(packageFile.dependencies).filter(
    (name) => name.includes('capacitor') && (!name.includes('firebase') || existsSync(firebaseFile)),
  );

const config: CapacitorConfig = {
  appId: 'br.example.market',
  appName: 'Market',
  webDir: 'dist/phone',
  android: { includePlugins: pluginsWith(firebaseFiles.android) },
  ios: { includePlugins: pluginsWith(firebaseFiles.ios) },
  plugins: {
    // The app hides it as soon as it can start.
    SplashScreen: { launchAutoHide: false },
    // Dark symbols in the phone's own bars: the app is white in dark mode too.
    SystemBars: { style: 'LIGHT' },
    // Without this plug-in, iOS keeps no cookies for the app's own address.
    CapacitorCookies: { enabled: true },
  },
};

export default config;
