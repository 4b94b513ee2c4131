import { Component, input } from '@angular/core';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { arrowDown } from '../first-icons';

/** The control behind `qov-pull-to-refresh`. */
@Component({
  selector: 'qov-refresher',
  imports: [IonRefresher, IonRefresherContent],
  host: { slot: 'fixed' },
  template: `
    <ion-refresher slot="fixed" [pullMax]="pullMax" (ionRefresh)="pull($event.target)">
      <ion-refresher-content
        [pullingIcon]="arrow"
        pullingText="Puxe para atualizar"
        refreshingText="Atualizando..."
      />
    </ion-refresher>
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class RefresherComponent {
  /** Resolves when the page has been read again, or that has failed. */
  readonly refresh = input.required<() => Promise<unknown>>();

  /**
   * Pixels after which a refresh would start before the finger is lifted. Once it has ended, the same pull would
   * start another one.
   */
  protected readonly pullMax = Infinity;
  /** With its usual spinner the control hides both of its texts. */
  protected readonly arrow = arrowDown;

  protected async pull(indicator: HTMLIonRefresherElement): Promise<void> {
    await this.refresh()();
    await indicator.complete();
  }
}
