import { DOCUMENT, inject, Injectable } from '@angular/core';
import { TrackerScripts } from './tracker-scripts.service';

const SCRIPT_ID = 'clearSaleScript';

type Command = ((...command: unknown[]) => void) & { q?: unknown[][]; l?: number };

type ClearSaleWindow = Window & { CsdpObject?: string; csdp?: Command };

/** The fingerprint of the customer's device, by which payments are checked for fraud. */
@Injectable({ providedIn: 'root' })
export class ClearSale {
  private readonly document = inject(DOCUMENT);
  private readonly window = this.document.defaultView as ClearSaleWindow;
  private readonly scripts = inject(TrackerScripts);

  remove(): void {
    this.document.getElementById(SCRIPT_ID)?.remove();
  }

  install(app: string, sessionId: string): void {
    this.window.CsdpObject = 'csdp';
    const csdp = (this.window.csdp ??= waitingCommands());
    this.scripts.load('https://device.clearsale.com.br/p/fp.js', SCRIPT_ID);
    csdp('app', app);
    csdp('sessionid', sessionId);
  }
}

/** Keeps the commands where ClearSale's library looks for them once it has come. */
function waitingCommands(): Command {
  const q: unknown[][] = [];
  return Object.assign((...command: unknown[]) => void q.push(command), { q, l: Date.now() });
}
