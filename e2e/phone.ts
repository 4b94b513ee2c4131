import type { Page } from '@playwright/test';

/** The plug-ins' methods that the pretended phone has. */
const PLUGINS = {
  App: ['exitApp'],
  SplashScreen: ['hide'],
  StatusBar: ['setStyle'],
};

/** The app's shell on an Android phone, as far as the app can tell. To be made before the app opens. */
export class Phone {
  private readonly page: Page;

  private constructor(page: Page) {
    this.page = page;
  }

  static async around(page: Page): Promise<Phone> {
    await page.addInitScript((plugins) => {
      const calls: string[] = [];
      const called = async (plugin: string, method: string) => void calls.push(`${plugin}.${method}`);
      const PluginHeaders = Object.entries(plugins).map(([name, methods]) => ({
        name,
        methods: [
          ...methods.map((method) => ({ name: method, rtype: 'promise' })),
          { name: 'addListener', rtype: 'callback' },
        ],
      }));
      const Capacitor = {
        isNativePlatform: () => true,
        isPluginAvailable: () => false,
        PluginHeaders,
        nativePromise: called,
        nativeCallback: called,
      };
      Object.assign(window, { androidBridge: {}, Capacitor, phoneCalls: calls });
    }, PLUGINS);
    return new Phone(page);
  }

  /** What the app asked of the phone, as "App.exitApp". */
  calls(): Promise<string[]> {
    return this.page.evaluate(() => (window as unknown as { phoneCalls: string[] }).phoneCalls);
  }

  async pressBack(): Promise<void> {
    await this.page.evaluate(() => document.dispatchEvent(new Event('backbutton')));
  }
}
