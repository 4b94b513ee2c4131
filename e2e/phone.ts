import type { Page } from '@playwright/test';

/** The plug-ins' methods that the pretended phone has. */
const PLUGINS = {
  App: ['exitApp'],
  Camera: ['takePhoto'],
  CapacitorBarcodeScanner: ['scanBarcode'],
  Filesystem: ['deleteFile', 'writeFile'],
  FileViewer: ['openDocumentFromLocalPath'],
  Geolocation: ['getCurrentPosition'],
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
      const scans: object[] = [];
      /** Each in a colour of its own. */
      const photo = () => {
        const paper = Object.assign(document.createElement('canvas'), { width: 50, height: 50 });
        const pen = paper.getContext('2d')!;
        pen.fillStyle = `hsl(${calls.length * 70} 60% 50%)`;
        pen.fillRect(0, 0, 50, 50);
        return { webPath: paper.toDataURL('image/jpeg') };
      };
      const called = async (plugin: string, method: string, options: { path?: string }) => {
        calls.push(`${plugin}.${method}`);
        if (method === 'writeFile') return { uri: `file:///cache/${options.path}` };
        if (method === 'getCurrentPosition') return { coords: { latitude: -23.56, longitude: -46.65 } };
        if (method === 'takePhoto') return photo();
        if (method !== 'scanBarcode') return undefined;
        const scan = scans.shift() ?? { code: 'OS-PLUG-BARC-0006' };
        if ('code' in scan) throw Object.assign(new Error(), scan);
        return scan;
      };
      const open = window.open.bind(window);
      window.open = (address = '', ...more) => {
        if (/^(https?:|$)/.test(String(address))) return open(address, ...more);
        calls.push(String(address));
        return {} as Window;
      };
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
      Object.assign(window, { androidBridge: {}, Capacitor, phoneCalls: calls, phoneScans: scans });
    }, PLUGINS);
    return new Phone(page);
  }

  /** What the app asked of the phone, as "App.exitApp", and of its other apps, as "geo:0,0?q=…". */
  calls(): Promise<string[]> {
    return this.page.evaluate(() => (window as unknown as { phoneCalls: string[] }).phoneCalls);
  }

  /** What its camera sees at the next scan. */
  async holdBefore(barcode: string): Promise<void> {
    await this.nextScan({ ScanResult: barcode });
  }

  /** Keeps the camera from the app at the next scan. */
  async refuseCamera(): Promise<void> {
    await this.nextScan({ code: 'OS-PLUG-BARC-0007' });
  }

  private async nextScan(outcome: object): Promise<void> {
    await this.page.evaluate(
      (scan) => (window as unknown as { phoneScans: object[] }).phoneScans.push(scan),
      outcome,
    );
  }

  /** Ionic hears the button only once the browser is idle after a start, and not while the last press has its effect. */
  async pressBack(): Promise<void> {
    await this.page.waitForFunction(() => {
      let isHeard = false;
      document.addEventListener('ionBackButton', () => (isHeard = true), { once: true });
      document.dispatchEvent(new Event('backbutton'));
      return isHeard;
    });
  }
}
