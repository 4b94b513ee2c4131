import { inject, Injectable } from '@angular/core';
import { Platform } from '@ionic/angular/platform';
import type { Subscription } from 'rxjs';

/** Which handler of the phone's back button is called first. Ionic closes overlays at 100 and goes back a page at 0. */
export const BACK_BUTTON_PRIORITY = {
  /** Pages that handle every press themselves, also while an overlay covers them. */
  ownWay: 99_999,
  /** Open overlays, after those that Ionic closes itself. */
  openOverlay: 3,
  /** Steps within a page. */
  withinPage: 2,
  /** Going back a page. */
  page: 1,
  /** Where there is no page to go back to. */
  noPageLeft: -1,
};

/** The phone's back button, the links that open the app, and the way to close it. */
@Injectable({ providedIn: 'root' })
export class PhoneApp {
  private readonly platform = inject(Platform);

  constructor() {
    if (this.platform.is('capacitor')) void this.takeBackButton();
  }

  /**
   * Calls the handler at every press of the phone's back button that no handler of a higher priority takes.
   * `leaveIt` passes the press on to the next handler.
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

  /** Without a listener, Capacitor goes back in the web view's history itself and Ionic gets no event. */
  private async takeBackButton(): Promise<void> {
    const { App } = await import('@capacitor/app');
    await App.addListener('backButton', () => {});
  }
}
