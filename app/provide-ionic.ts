import { DOCUMENT, inject, makeEnvironmentProviders, provideAppInitializer } from '@angular/core';
import { ConfigToken, provideComponentInputBinding } from '@ionic/angular/common';
import { initialize, type IonicConfig } from '@ionic/core/components';

/** Starts Ionic as its own `provideIonicAngular` does, but without the code of modals and popovers. */
export const provideIonic = (config: IonicConfig & { useSetInputAPI?: boolean }) =>
  makeEnvironmentProviders([
    { provide: ConfigToken, useValue: config },
    provideComponentInputBinding(),
    provideAppInitializer(() => {
      // `provideIonicAngular` sets this class, too: a rule for `body` in Ionic's `structure.css` depends on it.
      inject(DOCUMENT).documentElement.classList.add('ion-ce');
      initialize(config);
    }),
  ]);
