import { Component, input } from '@angular/core';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { addIcons } from 'ionicons';
import { arrowDown } from '../first-icons';

/** The control behind `qov-pull-to-refresh`. */
@Component({
  selector: 'qov-refresher',
  imports: [IonRefresher, IonRefresherContent],
  host: { slot: 'fixed' },
  // `pullingIcon` is an attribute with the name of a registered icon: a binding is not set while another page covers
  // this one. The control would then take its usual spinner, with which it hides both texts, and could not be pulled
  // later.
  template: `
    <ion-refresher slot="fixed" [pullMax]="pullMax" (ionRefresh)="pull($event.target)">
      <ion-refresher-content
        pullingIcon="arrow-down"
        pullingText="Puxe para atualizar"
        refreshingText="Atualizando..."
      />
    </ion-refresher>
  `,
  styles: ':host { display: contents; }',
})
export class RefresherComponent {
  /** Resolves when the page has been read again, or that has failed. */
  readonly refresh = input.required<() => Promise<unknown>>();

  /**
   * Pixels after which a refresh would start before the finger is lifted. Once it has ended, the same pull would
   * start another one.
   */
  protected readonly pullMax = Infinity;

  constructor() {
    addIcons({ arrowDown });
  }

  protected async pull(indicator: HTMLIonRefresherElement): Promise<void> {
    await this.refresh()();
    await indicator.complete();
  }
}
