/*
 * Puts Ionic's tab container around three buttons, each tied to a child route by its `tab` value.
 * The buttons show icons only, so the `aria-label` is the one name that a screen reader can speak.
 */
import { Component } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonTabBar } from '@ionic/angular/ion-tab-bar';
import { IonTabButton } from '@ionic/angular/ion-tab-button';
import { IonTabs } from '@ionic/angular/ion-tabs';
import { home, list, personCircle } from 'ionicons/icons';

/** A page with a tab bar of three icons. This app doesn't use it. */
@Component({
  selector: 'qov-tabs-root-page',
  imports: [IonIcon, IonTabBar, IonTabButton, IonTabs],
  template: `
    <ion-tabs>
      <ion-tab-bar slot="bottom">
        <ion-tab-button tab="home" aria-label="Início">
          <ion-icon [icon]="icons.home" />
        </ion-tab-button>
        <ion-tab-button tab="categories" aria-label="Categorias">
          <ion-icon [icon]="icons.list" />
        </ion-tab-button>
        <ion-tab-button tab="cdash" aria-label="Perfil">
          <ion-icon [icon]="icons.personCircle" />
        </ion-tab-button>
      </ion-tab-bar>
    </ion-tabs>
  `,
})
export class TabsRootPage {
  /**
   * A template reaches only members of its class, so the imported icons need a field.
   */
  protected readonly icons = { home, list, personCircle };
}
