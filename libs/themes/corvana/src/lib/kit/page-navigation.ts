import { PlatformLocation } from '@angular/common';
import { inject, Injectable, type Provider } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { PageHistory } from './page-history';

/** Tells `PageHistory` that the user returns by a back button of the app or of the phone, or by a link back. */
@Injectable()
export class PageNavigation extends NavController {
  private readonly history = inject(PageHistory);

  override setDirection(...way: Parameters<NavController['setDirection']>): void {
    super.setDirection(...way);
    this.history.isReturning = way[0] === 'back';
  }
}

/** Joins `PageHistory` to the router and to Ionic. */
export const PAGE_HISTORY: Provider[] = [
  { provide: PlatformLocation, useExisting: PageHistory },
  { provide: NavController, useClass: PageNavigation },
];
