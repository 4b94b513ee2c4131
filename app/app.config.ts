import { registerLocaleData } from '@angular/common';
import { HttpBackend, provideHttpClient, withInterceptors, withXhr } from '@angular/common/http';
import localePt from '@angular/common/locales/pt';
import localePtExtra from '@angular/common/locales/extra/pt';
import {
  importProvidersFrom,
  inject,
  injectAsync,
  Injector,
  LOCALE_ID,
  provideAppInitializer,
  provideBrowserGlobalErrorListeners,
  type ApplicationConfig,
} from '@angular/core';
import {
  provideRouter,
  RedirectCommand,
  Router,
  RouteReuseStrategy,
  TitleStrategy,
  UrlSerializer,
  withComponentInputBinding,
  withNavigationErrorHandler,
  withPreloading,
} from '@angular/router';
import { IonicRouteStrategy } from '@ionic/angular/ionic-route-strategy';
import { ENVIRONMENT } from '@qov/core/interfaces';
import {
  ClientUserService,
  CoreServicesModule,
  PageTitles,
  QOVConfig,
  UPDATE_SCREEN,
  type UpdateAdvice,
} from '@qov/core/services';
import { PAGE_HISTORY } from '@qov/themes/corvana/page-navigation';
import { AppRouting } from './app.routes';
import { environment } from './environments/environment';
import { markMissingPictures } from './missing-pictures';
import { PreloadLater } from './preload-later';
import { provideIonic } from './provide-ionic';
import { qov_init } from './qov-init';
import { RequestBackend } from './request-backend';
import { REQUEST_RULES } from './request-rules';
import { dropSecondTaps } from './second-taps';
import { showStartFailure } from './start-failure';
import { LinkSerializer } from './link-serializer';

registerLocaleData(localePt, 'pt', localePtExtra);

/** Error code of Angular's router for a URL that matches no route, such as one that names a second outlet. */
const NO_MATCHING_ROUTE = 4002;

export const appConfig: ApplicationConfig = {
  providers: [
    provideBrowserGlobalErrorListeners(),
    { provide: LOCALE_ID, useValue: 'pt' },
    { provide: ENVIRONMENT, useValue: environment },
    provideHttpClient(withXhr(), withInterceptors(REQUEST_RULES)),
    { provide: HttpBackend, useClass: RequestBackend },
    importProvidersFrom(CoreServicesModule.forRoot()),
    provideAppInitializer(() => {
      const started = qov_init(inject(QOVConfig));
      dropSecondTaps();
      markMissingPictures();
      // Created at the start: its constructor writes the visitor's cookie.
      inject(ClientUserService);
      const injector = inject(Injector);
      void import('@qov/themes/corvana').then((theme) => theme.prepareFirstScreen(injector));
      return started();
    }),
    // `hardwareBackButton`: also in a browser, going back closes an open overlay instead of the page.
    provideIonic({
      mode: 'md',
      useSetInputAPI: true,
      hardwareBackButton: true,
      // Ionic animates by script, which the style sheets' rules for reduced motion don't affect.
      animated: !matchMedia('(prefers-reduced-motion: reduce)').matches,
      // The heading of a new page gets the focus, and screen readers announce it. With "content", <ion-content> would
      // get it, from where the Tab key skips everything inside.
      focusManagerPriority: ['heading'],
    }),
    PAGE_HISTORY,
    { provide: RouteReuseStrategy, useClass: IonicRouteStrategy },
    { provide: UrlSerializer, useClass: LinkSerializer },
    { provide: TitleStrategy, useExisting: PageTitles },
    provideRouter(
      AppRouting,
      withComponentInputBinding(),
      withPreloading(PreloadLater),
      withNavigationErrorHandler(({ error }) => {
        const router = inject(Router);
        if ((error as { code?: number }).code === NO_MATCHING_ROUTE)
          return new RedirectCommand(router.parseUrl('/'));
        // Only a first screen removes the loading block of index.html.
        if (!router.navigated) showStartFailure();
        return undefined;
      }),
    ),
    {
      provide: UPDATE_SCREEN,
      useFactory: () => {
        const notice = injectAsync(() => import('./update-notice').then((file) => file.UpdateNotice));
        return async (advice: UpdateAdvice) => (await notice()).show(advice);
      },
    },
  ],
};
