import { Location } from '@angular/common';
import { DOCUMENT, inject, Injectable } from '@angular/core';
import { NavigationStart, ResolveEnd, Router } from '@angular/router';
import { filter } from 'rxjs';
import { holdsSecret } from './secret-address';

/**
 * Loads the scripts of trackers. A loaded tracker can read the page's URL at any time, so a page with
 * a secret in its URL opens in a new document without trackers.
 */
@Injectable({ providedIn: 'root' })
export class TrackerScripts {
  private readonly document = inject(DOCUMENT);
  private readonly location = inject(Location);
  private readonly router = inject(Router);
  private guarded = false;

  constructor() {
    // Remove the secret from the browser's history: after a step back, trackers that load later could read it.
    this.router.events.pipe(filter((event) => event instanceof ResolveEnd)).subscribe((event) => {
      if (this.allowed || holdsSecret(event.urlAfterRedirects)) return;
      const [page] = this.location.path().split(/[?;]/, 1);
      this.location.replaceState(page!, '', this.location.getState());
    });
  }

  /** Whether a tracker may start now. */
  get allowed(): boolean {
    return !holdsSecret(this.location.path());
  }

  load(address: string, id = ''): void {
    this.keepSecretsOut();
    const script = this.document.createElement('script');
    script.async = true;
    script.src = address;
    script.id = id;
    this.document.head.append(script);
  }

  /** To be called before any code of a tracker runs. */
  keepSecretsOut(): void {
    if (this.guarded) return;
    this.guarded = true;
    this.router.events.pipe(filter((event) => event instanceof NavigationStart)).subscribe(({ url }) => {
      if (!holdsSecret(url)) return;
      this.router.currentNavigation()?.abort();
      this.openDocument(url);
    });
    // At `popstate` the URL has already changed: stop the event before the trackers' listeners get it.
    const reloadWithoutTrackers = (event: Event) => {
      if (this.allowed) return;
      event.stopImmediatePropagation();
      this.document.location.reload();
    };
    this.document.defaultView?.addEventListener('popstate', reloadWithoutTrackers, { capture: true });
  }

  /** Starts the app anew, in a new document at the given URL. */
  openDocument(url: string): void {
    this.document.location.assign(this.location.prepareExternalUrl(url));
  }
}
