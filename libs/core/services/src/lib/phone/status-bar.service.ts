import { inject, Injectable } from '@angular/core';
import { Platform } from '@ionic/angular/platform';

/** The phone's own bar with clock and battery. A browser has none. */
@Injectable({ providedIn: 'root' })
export class StatusBarService {
  private readonly platform = inject(Platform);

  /** Makes clock and battery readable above the app's white header. */
  async useDarkText(): Promise<void> {
    if (!this.platform.is('capacitor')) return;
    const { StatusBar, Style } = await import('@capacitor/status-bar');
    await StatusBar.setStyle({ style: Style.Light });
  }
}
