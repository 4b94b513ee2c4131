import { Location } from '@angular/common';
import { DOCUMENT, inject, Injectable } from '@angular/core';
import { NavigationStart, ResolveEnd, Router } from '@angular/router';
import { filter } from 'rxjs';
import { holdsSecret } from './secret-address';

/**
 * The way in which trackers get into the page. Once there, they read its address whenever they like,
 * so a page with a secret in its address gets a document without them.
 */
@Injectable({ providedIn: 'root' })
export class TrackerScripts {
  private readonly document = inject(DOCUMENT);
  private readonly location = inject(Location);
  private readonly router = inject(Router);
  private guarded = false;

  constructor() {
    // An address that is left stays in the history, where trackers that start later find it on the way back.
    this.router.events.pipe(filter((event) => event instanceof ResolveEnd)).subscribe((event) => {
      if (this.allowed || holdsSecret(event.urlAfterRedirects)) return;
      const [page] = this.location.path().split(/[?;]/, 1);
      this.location.replaceState(page, '', this.location.getState());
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
    // On the way back the address is in place already. This listener comes before those of the trackers.
    const leaveTrackersBehind = (event: Event) => {
      if (this.allowed) return;
      event.stopImmediatePropagation();
      this.document.location.reload();
    };
    this.document.defaultView?.addEventListener('popstate', leaveTrackersBehind, { capture: true });
  }

  /** Leaves the running app for a new start at the given place. */
  openDocument(url: string): void {
    this.document.location.assign(this.location.prepareExternalUrl(url));
  }
}
