/*
 * Shows the app's version and, on request, compares it with the latest one in the shop's settings.
 * The check ends in one of three ways: it states the installed version if the settings name no
 * latest one, confirms that the app is up to date, or announces the newer version. That last
 * message offers to open the app store only when the settings have a link for both platforms.
 */
import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { ENVIRONMENT } from '@qov/core/interfaces';
import { isOlderVersion, QOVConfig, SystemBrowser } from '@qov/core/services';
import { buildOutline, documentsOutline, newspaperOutline } from 'ionicons/icons';
import { HeaderA1Component } from '../../../components/header-a1/header-a1.component';
import { LoadingPageComponent } from '../../../components/loading-page/loading-page.component';
import { Dialogs } from '../../../kit';

const HEADER = 'Sobre o Aplicativo';

/** Tells which version of the app this is, and links to the shop's privacy policy and terms of use. */
@Component({
  selector: 'market-barbecue',
  imports: [HeaderA1Component, IonContent, IonHeader, IonIcon, LoadingPageComponent],
  templateUrl: './about.page.html',
  styles: `
    li > .muted {
      display: block;
      padding: var(--qov-space-4);
      text-align: center;
    }
  `,
})
export class AboutPage {
  /**
   * Must stay above the version field, whose initializer reads it.
   */
  private readonly fullVersion = inject(ENVIRONMENT).version;
  private readonly dialogs = inject(Dialogs);
  private readonly browser = inject(SystemBrowser);

  protected readonly icons = { buildOutline, documentsOutline, newspaperOutline };
  /**
   * Drops everything from the first hyphen on: 2.4.1-beta is shown as 2.4.1. The dialogs and the
   * comparison use the full text.
   */
  protected readonly version = this.fullVersion.split('-')[0];
  protected readonly settings = inject(QOVConfig).storeSettings;

  protected async checkVersion(): Promise<void> {
    // The settings must have arrived before this runs, because taking apart null or undefined
    // throws.
    const { app_version: latest, app_url_android: android, app_url_ios: ios } = this.settings()!;
    const own = this.fullVersion;
    if (!latest) await this.dialogs.tell(HEADER, `Versão ${own}.`);
    else if (!isOlderVersion(own, latest))
      await this.dialogs.tell(HEADER, `Versão ${own}, essa é a versão mais recente do aplicativo.`);
    else {
      const news = `Ops. Hora de atualizar. O aplicativo está na versão ${latest} e você está na versão ${own}.`;
      // openAppStore takes both links, so with either one missing the customer just gets the
      // message, without a choice.
      if (!android || !ios) await this.dialogs.tell(HEADER, news);
      else if (await this.dialogs.ask(HEADER, news, { yes: 'Atualizar', no: 'Cancelar' }))
        this.browser.openAppStore(android, ios);
    }
  }
}
