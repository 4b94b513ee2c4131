import { DOCUMENT, inject, Injectable } from '@angular/core';
import { SystemBrowser, type UpdateAdvice } from '@qov/core/services';
import { OVERLAYS } from '@qov/themes/corvana';
import { Overlays } from '@qov/themes/velmora';
import { OldVersionWarningComponent } from './old-version-warning.component';

/** Covers an outdated app for good, with a link to the new version if both app stores' URLs are set. */
@Injectable({ providedIn: 'root' })
export class UpdateNotice {
  private readonly overlays = inject(Overlays);
  private readonly browser = inject(SystemBrowser);
  private readonly document = inject(DOCUMENT);

  async show({ header, message, button, appUrlAndroid, appUrlIos }: UpdateAdvice): Promise<void> {
    const screen = await this.overlays.modals.create({
      component: OldVersionWarningComponent,
      componentProps: { appUrlAndroid, appUrlIos },
      backdropDismiss: false,
      canDismiss: false,
    });
    const alert = await this.overlays.alerts.create({
      header,
      message,
      buttons: [
        {
          text: button,
          handler: () => {
            if (appUrlAndroid && appUrlIos) this.browser.openAppStore(appUrlAndroid, appUrlIos);
          },
        },
      ],
    });
    this.keepOut((overlay) => overlay !== screen && overlay !== alert);
    await screen.present();
    await alert.present();
  }

  /** The app below keeps running: overlays that it opens from now on would cover the notice. */
  private keepOut(isForeign: (overlay: EventTarget | null) => boolean): void {
    for (const name of OVERLAYS)
      this.document.addEventListener(
        `ion${name}WillPresent`,
        ({ target }) => {
          if (isForeign(target)) (target as Element).remove();
        },
        // Capture phase: runs before the listener of `OpenOverlays`.
        { capture: true },
      );
  }
}
