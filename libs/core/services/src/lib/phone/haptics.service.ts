import { inject, Injectable } from '@angular/core';
import { Platform } from '@ionic/angular/platform';

/** Vibrates the phone as feedback. Does nothing in a browser. */
@Injectable({ providedIn: 'root' })
export class HapticsService {
  private readonly platform = inject(Platform);

  /** Feedback for a step forward, as in the checkout. */
  async impact(): Promise<void> {
    if (!this.platform.is('capacitor')) return;
    const { Haptics, ImpactStyle } = await import('@capacitor/haptics');
    await Haptics.impact({ style: ImpactStyle.Medium });
  }

  async notify(kind: 'success' | 'warning'): Promise<void> {
    if (!this.platform.is('capacitor')) return;
    const { Haptics, NotificationType } = await import('@capacitor/haptics');
    await Haptics.notification({
      type: kind === 'success' ? NotificationType.Success : NotificationType.Warning,
    });
  }
}
