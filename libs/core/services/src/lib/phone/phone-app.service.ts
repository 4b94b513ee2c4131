import { inject, Injectable } from '@angular/core';
import { Platform } from '@ionic/angular/platform';
import type { Subscription } from 'rxjs';

/** The running app as the phone sees it. */
@Injectable({ providedIn: 'root' })
export class PhoneApp {
  private readonly platform = inject(Platform);

  constructor() {
    if (this.platform.is('capacitor')) void this.takeBackButton();
  }

  /**
   * Calls the handler at every press of the phone's back button that none of a higher priority takes. It may
   * leave the press to the next one.
   */
  onBackButton(priority: number, press: (leaveIt: () => void) => void): Subscription {
    return this.platform.backButton.subscribeWithPriority(priority, press);
  }

  /** Closes the app. A browser keeps its page. */
  async exit(): Promise<void> {
    if (!this.platform.is('capacitor')) return;
    const { App } = await import('@capacitor/app');
    await App.exitApp();
  }

  /** Calls the handler with the page of each link to the shop's website for which the phone opens the app. */
  async onLink(open: (page: string) => void): Promise<void> {
    if (!this.platform.is('capacitor')) return;
    const { App } = await import('@capacitor/app');
    await App.addListener('appUrlOpen', ({ url }) => {
      const { pathname, search, hash } = new URL(url);
      open(pathname + search + hash);
    });
  }

  /** Until somebody listens here, Android goes back in the page's history and the app never hears of it. */
  private async takeBackButton(): Promise<void> {
    const { App } = await import('@capacitor/app');
    await App.addListener('backButton', () => {});
  }
}
