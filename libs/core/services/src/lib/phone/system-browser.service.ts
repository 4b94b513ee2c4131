import { DOCUMENT, inject, Injectable, SecurityContext } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { Platform } from '@ionic/angular/platform';

/** Opens addresses outside the app: on the phone in whatever app is meant for them, else in a new tab. */
@Injectable({ providedIn: 'root' })
export class SystemBrowser {
  private readonly window = inject(DOCUMENT).defaultView;
  private readonly platform = inject(Platform);
  private readonly sanitizer = inject(DomSanitizer);

  /** Returns false when the browser blocks the new tab. */
  open(address: string): boolean {
    const opened = this.window?.open(this.sanitizer.sanitize(SecurityContext.URL, address) ?? '', '_blank');
    if (!opened || opened.closed) return false;
    opened.opener = null;
    return true;
  }

  /** Opens the app's page in the phone's app store. */
  openAppStore(appUrlAndroid: string, appUrlIos: string): void {
    if (this.platform.is('android')) this.open(appUrlAndroid);
    else if (this.platform.is('ios')) this.open(appUrlIos);
  }
}
