import { inject, Injectable } from '@angular/core';
import { Platform } from '@ionic/angular/platform';

/** Asks customers whether the app may track them. Only iOS has the question; elsewhere the answer is yes. */
@Injectable({ providedIn: 'root' })
export class TrackingConsent {
  private readonly platform = inject(Platform);

  async ask(): Promise<boolean> {
    if (!this.platform.is('capacitor') || !this.platform.is('ios')) return true;
    const { AppTrackingTransparency } = await import('capacitor-plugin-app-tracking-transparency');
    const { status } = await AppTrackingTransparency.requestPermission();
    return status !== 'denied' && status !== 'restricted';
  }
}
