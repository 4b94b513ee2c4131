import { inject, Injectable } from '@angular/core';
import { Platform } from '@ionic/angular/platform';

/** The picture that the phone shows until the app is there. A browser has none. */
@Injectable({ providedIn: 'root' })
export class SplashScreenService {
  private readonly platform = inject(Platform);

  async hide(): Promise<void> {
    if (!this.platform.is('capacitor')) return;
    const { SplashScreen } = await import('@capacitor/splash-screen');
    await SplashScreen.hide();
  }
}
