/*
 * Passes messages to Crashlytics through a Capacitor plug-in, which each method imports only after
 * its platform check.
 */
import { inject, Injectable } from '@angular/core';
import { Platform } from '@ionic/angular/platform';

/** Crash reports of the phone app. In a browser nothing is reported. */
@Injectable({ providedIn: 'root' })
export class CrashReports {
  private readonly platform = inject(Platform);

  async start(): Promise<void> {
    if (!this.platform.is('capacitor')) return;
    const { FirebaseCrashlytics } = await import('@capacitor-firebase/crashlytics');
    await FirebaseCrashlytics.setEnabled({ enabled: true });
  }

  async send(message: string): Promise<void> {
    if (!this.platform.is('capacitor')) return;
    const { FirebaseCrashlytics } = await import('@capacitor-firebase/crashlytics');
    // A failed import or plug-in call rejects the returned promise, so it is the caller who has to
    // handle it.
    await FirebaseCrashlytics.recordException({ message });
  }
}
