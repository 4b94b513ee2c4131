import { inject, Injectable } from '@angular/core';
import { Platform } from '@ionic/angular/platform';
import { ENVIRONMENT, type FirebaseConfig } from '@qov/core/interfaces';
import { TrackerScripts } from './tracker-scripts.service';

type LogEvent = (event: string, params?: Record<string, unknown>) => unknown;

/** Firebase analytics: the plug-in on the phone, the web client elsewhere, which loads with its first event. */
@Injectable({ providedIn: 'root' })
export class FirebaseEvents {
  private readonly platform = inject(Platform);
  private readonly config = inject(ENVIRONMENT).firebaseConfig;
  private readonly scripts = inject(TrackerScripts);
  private webClient?: Promise<LogEvent>;

  /** Switches Firebase's collection of data on the phone on or off. Does nothing in a browser. */
  async setEnabled(enabled: boolean): Promise<void> {
    if (!this.platform.is('capacitor')) return;
    const { FirebaseAnalytics } = await import('@capacitor-firebase/analytics');
    await FirebaseAnalytics.setEnabled({ enabled });
  }

  async log(event: string, params?: Record<string, unknown>): Promise<void> {
    if (this.platform.is('capacitor')) {
      const { FirebaseAnalytics } = await import('@capacitor-firebase/analytics');
      return FirebaseAnalytics.logEvent({ name: event, params });
    }
    if (!this.config || !this.scripts.allowed) return;
    this.webClient ??= this.loadWebClient(this.config);
    try {
      (await this.webClient)(event, params);
    } catch (failure) {
      // Let the next event load the client again: the network may have returned.
      this.webClient = undefined;
      throw failure;
    }
  }

  private async loadWebClient(config: FirebaseConfig): Promise<LogEvent> {
    this.scripts.keepSecretsOut();
    const [{ initializeApp }, { getAnalytics, isSupported, logEvent }] = await Promise.all([
      import('firebase/app'),
      import('firebase/analytics'),
    ]);
    if (!(await isSupported())) return () => undefined;
    const analytics = getAnalytics(initializeApp(config));
    return (event, params) => logEvent(analytics, event, params);
  }
}
