import type { CapacitorConfig } from '@capacitor/cli';
import packageFile from './package.json' with { type: 'json' };

/** The host of the shop's website, as "loja.example". Its links open in the app; without a host none do. */
export const websiteHost = '';

const config: CapacitorConfig = {
  appId: 'br.example.market',
  appName: 'Market',
  webDir: 'dist/phone',
  // Without the shop's own Firebase files, the plug-ins of Firebase end the app at its launch.
  includePlugins: Object.keys(packageFile.dependencies).filter(
    (name) => name.includes('capacitor') && !name.includes('firebase'),
  ),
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
