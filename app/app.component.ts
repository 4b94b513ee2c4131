import { Component, inject } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { Router } from '@angular/router';
import { IonApp } from '@ionic/angular/ion-app';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { Platform } from '@ionic/angular/platform';
import { ENVIRONMENT } from '@qov/core/interfaces';
import {
  AuthUserService,
  BACK_BUTTON_PRIORITY,
  isOlderVersion,
  PhoneApp,
  QOVConfig,
  StatusBarService,
  UPDATE_SCREEN,
} from '@qov/core/services';

/** The pages on which the phone's back button closes the app when there is no page to go back to. */
const TOP_SCREENS = ['/', '/welcome', '/home', '/staff/dashboard'];

@Component({
  selector: 'qov-root',
  imports: [IonApp, IonRouterOutlet],
  template: `
    <!-- Not imported by styles.css: the font would then load before the code of the first screen. -->
    <link rel="stylesheet" href="/font.css" />
    <link rel="stylesheet" [href]="varscss" />
    <ion-app><ion-router-outlet /></ion-app>
  `,
})
export class AppComponent {
  private readonly environment = inject(ENVIRONMENT);
  private readonly config = inject(QOVConfig);
  private readonly platform = inject(Platform);
  private readonly phone = inject(PhoneApp);
  private readonly router = inject(Router);
  private readonly showUpdate = inject(UPDATE_SCREEN);

  /** The shop's own colours. */
  protected readonly varscss = inject(DomSanitizer).bypassSecurityTrustResourceUrl(
    `${this.environment.apiPath}/api/cms/vars.css`,
  );

  constructor() {
    // Loads the current user, for whom guards and the cart wait.
    inject(AuthUserService);
    void inject(StatusBarService).useDarkText();
    void this.checkVersion();
    this.phone.onBackButton(BACK_BUTTON_PRIORITY.noPageLeft, () => {
      if (TOP_SCREENS.includes(location.pathname)) void this.phone.exit();
      // Ionic knows no page to go back to after a sign-in, but the history does. A second press must not skip one.
      else if (!this.router.currentNavigation()) history.back();
    });
  }

  async updateAlert(appUrlAndroid: string, appUrlIos: string): Promise<void> {
    await this.showUpdate({
      header: 'Hora de Atualizar',
      message:
        'Identificamos que seu aplicativo está desatualizado! Por favor atualize-o para uma melhor experiência',
      button: 'Atualizar',
      appUrlAndroid,
      appUrlIos,
    });
  }

  private async checkVersion(): Promise<void> {
    const { app_version, app_url_android, app_url_ios } =
      await this.config.getCoreConfig('store_manager_config');
    const outdated = isOlderVersion(this.environment.version, app_version);
    if (outdated && app_url_android && app_url_ios && this.platform.is('capacitor'))
      await this.updateAlert(app_url_android, app_url_ios);
  }
}
