/*
 * Loads the shop's tracking settings, asks for consent and starts the configured trackers, then
 * passes events on to them. The constructor sets this going, and the promise of the settings is
 * shared by the start and by Firebase events, which wait for it. Google and pixel events that come
 * before their tracker has started are dropped. After a refusal doNotTrack holds back the tracker
 * calls, but not ClearSale or the crash reports. A page with a secret address delays the start
 * until a later navigation.
 */
import { Location, PlatformLocation } from '@angular/common';
import { inject, Injectable } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { Platform } from '@ionic/angular/platform';
import { whyFailed } from '@qov/core/data';
import { filter, first } from 'rxjs';
import type { ConfigGroups } from '../config-groups';
import { QOVConfig } from '../qov-config.service';
import { ClearSale } from './clear-sale';
import * as commerce from './commerce-events';
import type { TrackedCart, TrackedOrder, TrackedProduct } from './commerce-events';
import { CrashReports } from './crash-reports.service';
import { FacebookPixel } from './facebook-pixel';
import { FirebaseEvents } from './firebase-events.service';
import { GoogleTag, type GoogleTagIds } from './google-tag';
import { addressToReport, holdsSecret } from './secret-address';
import { TrackerScripts } from './tracker-scripts.service';
import { TrackingConsent } from './tracking-consent.service';

type Params = Record<string, unknown>;
type Id = string | number | null;

/**
 * The one entry to the outside trackers and to the crash reports. Every call returns at once, and no
 * failure of a tracker reaches the caller.
 */
@Injectable({ providedIn: 'root' })
export class AnalyticsService {
  private readonly address = inject(PlatformLocation);
  private readonly location = inject(Location);
  private readonly platform = inject(Platform);
  private readonly router = inject(Router);
  private readonly config = inject(QOVConfig);
  private readonly google = inject(GoogleTag);
  private readonly pixel = inject(FacebookPixel);
  private readonly clearSale = inject(ClearSale);
  private readonly firebase = inject(FirebaseEvents);
  private readonly crashReports = inject(CrashReports);
  private readonly consent = inject(TrackingConsent);
  private readonly scripts = inject(TrackerScripts);

  /**
   * Undefined until Google is started; googleEvent takes its presence as the sign that it may
   * send.
   */
  googleAnalytic?: GoogleTagIds;
  facebookPixel = false;
  /**
   * Whether the customer has refused tracking, which is read at each start of the app. Of the trackers, only
   * ClearSale starts then: it checks payments for fraud.
   */
  doNotTrack = false;
  clearSaleApp?: string;
  disableFirebase = false;
  clearSaleSessionId?: string;

  /** Resolves once the settings have loaded, or failed to load. */
  private readonly settings: Promise<ConfigGroups['analytics_core'] | undefined>;

  constructor() {
    this.crashReports.start().catch(ignore);
    this.settings = this.loadSettings();
    // After a failed load there are no settings, so the customer is not asked and no tracker
    // starts.
    this.settings.then((settings) => settings && this.askAndStart(settings)).catch(ignore);
  }

  /** Starts the configured trackers; on a page with a secret address, once the customer has left it. */
  startTracking(data: ConfigGroups['analytics_core']): void {
    if (this.doNotTrack) return;
    if (!this.scripts.allowed) {
      // A navigation counts only if scripts are allowed where it ends. The first such one calls
      // this method again, which also checks doNotTrack again.
      const left = (event: unknown) => event instanceof NavigationEnd && this.scripts.allowed;
      this.router.events.pipe(first(left)).subscribe(() => this.startTracking(data));
      return;
    }
    this.firebase.setEnabled(true).catch(ignore);
    // The key alone starts Google, even with an empty id; the ids that are empty become undefined.
    if ('ga_tracking_id' in data) {
      this.googleAnalytic = {
        trackingId: data.ga_tracking_id || undefined,
        tagManagerId: data.ga_tag_id || undefined,
        conversionId: data.ga_conversion_id || undefined,
      };
      this.GTagCreateSession();
    }
    // ' 111 ,222,' gives '111', '222' and an empty part, which is filtered out. A missing setting
    // gives no pixel.
    const pixels = (data.facebook_pixel ?? '').split(',').map((id) => id.trim());
    for (const id of pixels.filter(Boolean)) this.FPCreateSession(id);
    // Must come last, because it looks at what the lines above have started.
    this.trackPageViews();
  }

  /**
   * Call it once: each call adds a subscription, and each of them would report the same page.
   */
  trackPageViews(): void {
    if (this.doNotTrack) return;
    if (!this.googleAnalytic && !this.facebookPixel && !this.platform.is('capacitor')) return;
    this.router.events.pipe(filter((event) => event instanceof NavigationEnd)).subscribe(({ url }) => {
      if (holdsSecret(url) || !this.scripts.allowed) return;
      // Both fields go through addressToReport, so /auth/sign-in?redirect=%2Fcdash is reported as
      // /auth/sign-in.
      const page = {
        page_location: addressToReport(this.address.href, this.location.path()),
        page_path: addressToReport(url, url),
      };
      this.googleEvent('page_view', page);
      this.firebaseEvent('page_view', page);
      this.pixelEvent('PageView');
    });
  }

  GTagCreateSession(): void {
    if (!this.doNotTrack && this.googleAnalytic) this.google.install(this.googleAnalytic);
  }

  FPCreateSession(pixel_id: string): void {
    if (this.doNotTrack) return;
    this.facebookPixel = true;
    this.pixel.install(pixel_id);
  }

  trackEvent(eventName: string, data?: Params | null): void {
    // Stricter than googleEvent, which also sends when only a tag id is set.
    if (this.googleAnalytic?.trackingId) this.googleEvent(eventName, data);
  }

  googleEvent(event: string, params?: Params | null): void {
    if (!this.doNotTrack && this.googleAnalytic) this.google.send(event, params);
  }

  pixelEvent(event: string, params?: Params | null, eventType?: string | null): void {
    if (this.doNotTrack || !this.facebookPixel) return;
    // Without params the argument is left out, so a page view is queued as 'track', 'PageView' and
    // nothing more.
    this.pixel.send(eventType || 'track', event, ...(params ? [params] : []));
  }

  firebaseEvent(event: string, params?: Params): void {
    if (this.doNotTrack) return;
    // The settings may still be on their way and switch Firebase off.
    this.settings
      .then(() => (this.doNotTrack || this.disableFirebase ? undefined : this.firebase.log(event, params)))
      .catch(ignore);
  }

  firebaseCheckout(stage: string, cart: TrackedCart): void {
    this.firebaseEvent(stage, commerce.firebaseCheckout(stage, cart));
  }

  firebaseProductInteractions(action: string, product: TrackedProduct): void {
    this.firebaseEvent(action, commerce.firebaseProduct(product));
  }

  /** Reports what a customer has done with a product to the Facebook pixel and to Firebase. */
  productEvent(event: commerce.ProductEvent, product: TrackedProduct, eventType?: string | null): void {
    this.pixelEvent(event, commerce.pixelProduct(product), eventType);
    // Firebase has its own name for the event: 'RemoveFromCart' goes out as 'remove_from_cart'.
    this.firebaseProductInteractions(commerce.PRODUCT_EVENTS[event], product);
  }

  firebasePlacedOrder(order: TrackedOrder): void {
    this.firebaseEvent('purchase', commerce.firebaseOrder(order));
  }

  /** Ties the device's fingerprint to a cart, whose token is the id. An id that can't be used yet is not stored. */
  setClearSaleSessionId(sessionId: string): void {
    // Repeating the current id leaves its script alone. Since an unusable id is not stored, a
    // later call with it gets past this check.
    if (sessionId === this.clearSaleSessionId) return;
    // The old script goes first, so the document holds one at most.
    this.clearSale.remove();
    if (!this.clearSaleApp || !sessionId || !this.scripts.allowed) return;
    this.clearSaleSessionId = sessionId;
    this.clearSale.install(this.clearSaleApp, sessionId);
  }

  reportException(message: unknown, location?: string | null, userId?: Id, cartId?: Id, orderId?: Id): void {
    const context = { Location: location, 'User Id': userId, 'Cart Id': cartId, 'Order Id': orderId };
    // Drops what is empty, null or 0. A location 'CartPage' alone gives '[Location: CartPage]'
    // before the text.
    const known = Object.entries(context).filter(([, value]) => value);
    const report = known.map(([name, value]) => `[${name}: ${value}]`).join('') + textOf(message);
    this.crashReports.send(report).catch(ignore);
  }

  private async loadSettings(): Promise<ConfigGroups['analytics_core'] | undefined> {
    try {
      const settings = await this.config.getCoreConfig('analytics_core');
      // These two are set before the promise resolves, so a Firebase event that waited for it sees
      // the switch. They do not depend on the consent.
      this.clearSaleApp = settings.clear_sale_app;
      this.disableFirebase = !!settings.disable_firebase;
      return settings;
    } catch (failure) {
      console.error('analytics_core not saved', failure);
      // Resolves instead of rejecting, so Firebase events that wait for the settings still go out.
      return undefined;
    }
  }

  private async askAndStart(settings: ConfigGroups['analytics_core']): Promise<void> {
    if (await this.consent.ask()) return this.startTracking(settings);
    // Set before the wait below, so calls made in the meantime are held back already.
    this.doNotTrack = true;
    await this.firebase.setEnabled(false);
  }

  // This app doesn't use the members below.

  googleTransaction(order: TrackedOrder): void {
    this.googleEvent('purchase', commerce.googleTransaction(order));
  }

  googleProductInteractions(product: TrackedProduct, action: string): void {
    this.googleEvent(action, commerce.googleProduct(product));
  }

  googleBeginCheckout(cart: TrackedCart): void {
    this.googleEvent('begin_checkout', commerce.googleCheckout(cart));
  }
}

/**
 * Takes a rejection so that it goes unreported. The class above may use it because its constructor
 * runs after the module has been evaluated.
 */
const ignore = () => undefined;

/**
 * Details such as 'A' and 'B' become 'A, B'. With none, the joined text is empty and the error's
 * own message is used; String covers the rest, null included.
 */
function textOf(message: unknown): string {
  return (
    whyFailed(message).details.join(', ') || (message instanceof Error ? message.message : String(message))
  );
}
