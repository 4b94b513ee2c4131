import { PlatformLocation } from '@angular/common';
import { inject, Injectable, type Provider } from '@angular/core';
import {
  NavigationCancel,
  NavigationCancellationCode,
  NavigationSkipped,
  NavigationStart,
  Router,
} from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { BACK_BUTTON_PRIORITY, PhoneApp } from '@qov/core/services';
import { PageHistory, type Return } from './page-history';

/**
 * Tells `PageHistory` that the user returns by a back button of the app or of the phone, or by a link back, and Ionic
 * that "forward" adds a page.
 */
@Injectable()
export class PageNavigation extends NavController {
  private readonly history = inject(PageHistory);
  private readonly navigations = inject(Router);

  /** The direction of a navigation that is about to start. */
  private nextWay?: Parameters<NavController['setDirection']>;

  private readonly events = this.navigations.events.subscribe((event) => {
    if (event instanceof NavigationStart) this.nextWay = undefined;
    // A navigation cancels the one before it, for which Ionic forgets the direction of both.
    if (event instanceof NavigationCancel && this.nextWay) super.setDirection(...this.nextWay);
    // A return that a guard has refused, or that led to the page in sight, must not count for the next navigation.
    const isRefused =
      event instanceof NavigationCancel && event.code === NavigationCancellationCode.GuardRejected;
    if (isRefused || event instanceof NavigationSkipped) this.history.isReturning = false;
  });

  /** Ionic's own handler passes each press on, also when it has gone back a page. */
  private readonly presses = inject(PhoneApp).onBackButton(
    BACK_BUTTON_PRIORITY.page,
    (leaveIt) => void this.pop().then((hasGoneBack) => hasGoneBack || leaveIt()),
  );

  override setDirection(...way: Parameters<NavController['setDirection']>): void {
    super.setDirection(...way);
    this.nextWay = way;
    this.history.isReturning = way[0] === 'back';
  }

  override consumeTransition(): ReturnType<NavController['consumeTransition']> {
    // The router replaces the address after each `popstate`, for which Ionic would drop the page below from its stack.
    const extras = this.navigations.currentNavigation()?.extras;
    if ((extras?.state as Partial<Return> | undefined)?.isForward) extras!.replaceUrl = false;
    return super.consumeTransition();
  }
}

/** Joins `PageHistory` to the router and to Ionic. */
export const PAGE_HISTORY: Provider[] = [
  { provide: PlatformLocation, useExisting: PageHistory },
  { provide: NavController, useClass: PageNavigation },
];
