/*
 * Picks its source once, when the service is created: the Capacitor plug-in on a phone, the
 * window's events elsewhere. Each subscription asks and listens for itself until it ends.
 */
import { inject, Injectable } from '@angular/core';
import { Platform } from '@ionic/angular/platform';
import { fromEvent, map, merge, Observable, of } from 'rxjs';

/** Whether the phone has a connection, now and at every change. A phone that can't tell counts as connected. */
@Injectable({ providedIn: 'root' })
export class NetworkStatus {
  readonly isConnected: Observable<boolean> = inject(Platform).is('capacitor') ? askPhone() : askBrowser();
}

function askBrowser(): Observable<boolean> {
  const changes = [fromEvent(window, 'online'), fromEvent(window, 'offline')];
  // The leading null gives a value at subscription; each event then reads `navigator.onLine` anew.
  return merge(of(null), ...changes).pipe(map(() => navigator.onLine));
}

function askPhone(): Observable<boolean> {
  return new Observable((subscriber) => {
    const listening = import('@capacitor/network')
      .then(async ({ Network }) => {
        subscriber.next((await Network.getStatus()).connected);
        return Network.addListener('networkStatusChange', ({ connected }) => subscriber.next(connected));
      })
      .catch(() => {
        subscriber.next(true);
        return undefined;
      });
    // The subscriber may leave before the plug-in has loaded, so removal waits for the listener;
    // after a failure there is none.
    return () => void listening.then((listener) => listener?.remove());
  });
}
