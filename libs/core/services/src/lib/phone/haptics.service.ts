import { inject, Injectable } from '@angular/core';
import { Platform } from '@ionic/angular/platform';

/** Lets the phone answer to the hand. A browser stays still. */
@Injectable({ providedIn: 'root' })
export class HapticsService {
  private readonly platform = inject(Platform);

  /** A step forward has been taken. */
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
