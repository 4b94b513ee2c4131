import type { Page } from '@playwright/test';

/** The Capacitor plug-ins of the simulated phone, with their methods. */
const PLUGINS = {
  App: ['exitApp'],
  Camera: ['takePhoto'],
  CapacitorBarcodeScanner: ['scanBarcode'],
  Filesystem: ['deleteFile', 'writeFile'],
  FileViewer: ['openDocumentFromLocalPath'],
  Geolocation: ['getCurrentPosition'],
  Haptics: ['impact', 'notification'],
  Network: ['getStatus'],
  SplashScreen: ['hide'],
  StatusBar: ['setStyle'],
};

interface ShellWindow {
  phoneCalls: string[];
  phoneScans: object[];
  phoneNetwork: { connected: boolean };
  /** The listeners that the app has registered, by event name. */
  phoneListeners: Record<string, ((event: object) => void)[]>;
}

/** Simulates the app's native shell on an Android phone. Has to be created before the app opens. */
export class Phone {
  private readonly page: Page;

  private constructor(page: Page) {
    this.page = page;
  }

  /** `lacks` names a plug-in that this phone does not have. */
  static async around(page: Page, { lacks = '' } = {}): Promise<Phone> {
    const present = Object.entries(PLUGINS).filter(([name]) => name !== lacks);
    await page.addInitScript((plugins) => {
      const calls: string[] = [];
      const scans: object[] = [];
      const network = { connected: true };
      const listeners: ShellWindow['phoneListeners'] = {};
      /** Takes a photo, each in another colour. */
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
        if (method === 'takePhoto' && !scans.length) return photo();
        if (method === 'getStatus') return { connected: network.connected };
        if (method !== 'scanBarcode' && method !== 'takePhoto') return undefined;
        const scan = scans.shift() ?? { code: 'OS-PLUG-BARC-0006' };
        if ('code' in scan) throw Object.assign(new Error(), scan);
        return scan;
      };
      const listen = async (
        plugin: string,
        method: string,
        options: { eventName: string },
        tell: (event: object) => void,
      ) => {
        (listeners[options.eventName] ??= []).push(tell);
        return called(plugin, method, {});
      };
      const open = window.open.bind(window);
      window.open = (address = '', ...more) => {
        if (/^(https?:|$)/.test(String(address))) return open(address, ...more);
        calls.push(String(address));
        return {} as Window;
      };
      const PluginHeaders = plugins.map(([name, methods]) => ({
        name,
        methods: [
          ...methods.map((method) => ({ name: method, rtype: 'promise' })),
          { name: 'addListener', rtype: 'callback' },
          { name: 'removeListener', rtype: 'promise' },
        ],
      }));
      const Capacitor = {
        isNativePlatform: () => true,
        isPluginAvailable: () => false,
        PluginHeaders,
        nativePromise: called,
        nativeCallback: listen,
      };
      const shell: ShellWindow = {
        phoneCalls: calls,
        phoneScans: scans,
        phoneNetwork: network,
        phoneListeners: listeners,
      };
      Object.assign(window, { androidBridge: {}, Capacitor, ...shell });
    }, present);
    return new Phone(page);
  }

  /** The app's calls to the phone, such as "App.exitApp", and the links for other apps, such as "geo:0,0?q=…". */
  calls(): Promise<string[]> {
    return this.page.evaluate(() => (window as unknown as ShellWindow).phoneCalls);
  }

  /** Sets the barcode that the next scan reads. */
  async holdBefore(barcode: string): Promise<void> {
    await this.nextScan({ ScanResult: barcode });
  }

  /** Makes the next scan fail because the app may not use the camera. */
  async refuseCamera(): Promise<void> {
    await this.nextScan({ code: 'OS-PLUG-BARC-0007' });
  }

  /** Makes the next photo fail because the app may not use the camera, or because the user closes it. */
  async failPhoto(reason: 'refused' | 'closed'): Promise<void> {
    await this.nextScan({ code: reason === 'refused' ? 'OS-PLUG-CAMR-0003' : 'OS-PLUG-CAMR-0006' });
  }

  private async nextScan(outcome: object): Promise<void> {
    await this.page.evaluate((scan) => (window as unknown as ShellWindow).phoneScans.push(scan), outcome);
  }

  /** Sets the answer of the network plug-in. Requests get through all the same. */
  async sayConnected(connected: boolean): Promise<void> {
    await this.page.evaluate(
      (status) => {
        const { phoneListeners, phoneNetwork } = window as unknown as ShellWindow;
        phoneNetwork.connected = status.connected;
        for (const tell of phoneListeners.networkStatusChange ?? []) tell(status);
      },
      { connected },
    );
  }

  /** Opens the app for a link that somebody tapped elsewhere. The phone keeps it until the app listens. */
  async openLink(url: string): Promise<void> {
    await this.page.waitForFunction(
      (event) => {
        const { phoneListeners } = window as unknown as ShellWindow;
        phoneListeners.appUrlOpen?.forEach((tell) => tell(event));
        return phoneListeners.appUrlOpen;
      },
      { url },
    );
  }

  /** Presses until Ionic reacts: it listens only after the browser was idle, and not while it handles a press. */
  async pressBack(): Promise<void> {
    await this.page.waitForFunction(() => {
      let isHeard = false;
      document.addEventListener('ionBackButton', () => (isHeard = true), { once: true });
      document.dispatchEvent(new Event('backbutton'));
      return isHeard;
    });
  }
}
