/*
 * Sets up Google's `dataLayer` and `gtag` and sends events through them. `install` configures each
 * given id; until a call with at least one id, `send` does nothing unless the page already has a
 * `gtag`.
 */
import { DOCUMENT, inject, Injectable } from '@angular/core';
import { TrackerScripts } from './tracker-scripts.service';

/** The ids under which Google knows the shop. */
export interface GoogleTagIds {
  trackingId?: string;
  tagManagerId?: string;
  conversionId?: string;
}

type GoogleWindow = Window & { dataLayer?: unknown[]; gtag?: (...command: unknown[]) => void };

@Injectable({ providedIn: 'root' })
export class GoogleTag {
  private readonly window = inject(DOCUMENT).defaultView as GoogleWindow;
  private readonly scripts = inject(TrackerScripts);

  install({ tagManagerId, conversionId, trackingId }: GoogleTagIds): void {
    const ids = [tagManagerId, conversionId, trackingId].filter((id) => id !== undefined);
    if (!ids.length) return;
    // One script serves all ids: its address names the first, and the `config` commands below name
    // each of them.
    this.scripts.load(`https://www.googletagmanager.com/gtag/js?id=${encodeURIComponent(ids[0]!)}`);
    // An existing `dataLayer` is kept, with the commands already in it.
    const queue = (this.window.dataLayer ??= []);
    const gtag = (this.window.gtag ??= function () {
      // eslint-disable-next-line prefer-rest-params -- Google's library takes no other list for a command
      queue.push(arguments);
    });
    gtag('js', new Date());
    for (const id of ids) gtag('config', id);
  }

  send(event: string, params?: object | null): void {
    this.window.gtag?.('event', event, params);
  }
}
