import { inject } from '@angular/core';
import { SplashScreenService, type QOVConfig, type StartDocument } from '@qov/core/services';

/** Asks for the server's settings at once, and lets the app wait for them before it shows anything. */
export function qov_init(config: QOVConfig): () => Promise<StartDocument> {
  const splashScreen = inject(SplashScreenService);
  const started = config.QOVInit(true);
  void started
    .catch((failure) => console.error('# Error loading the Core Init', failure))
    .then(() => splashScreen.hide());
  return () => started;
}
