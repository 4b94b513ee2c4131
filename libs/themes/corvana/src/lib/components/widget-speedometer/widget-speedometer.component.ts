import { Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonIcon } from '@ionic/angular/ion-icon';
import { DownloadSpeed } from '@qov/core/services';
import { wifi } from 'ionicons/icons';
import { map, startWith } from 'rxjs';
import { gradeSpeed, type SpeedColor } from './grade-speed';

const MEANINGS: Record<SpeedColor | 'medium', string> = {
  medium: 'Medindo a conexão',
  success: 'Conexão ótima',
  info: 'Conexão boa',
  warning: 'Conexão lenta',
  danger: 'Conexão ruim',
};

/** Shows staff by a colour how fast the phone's connection is. */
@Component({
  selector: 'qov-widget-speedometer',
  imports: [IonIcon],
  template: `
    <ion-icon
      role="img"
      aria-hidden="false"
      [icon]="icons.wifi"
      [color]="color()"
      [attr.aria-label]="meanings[color()]"
    />
  `,
  styles: `
    :host {
      display: grid;
      place-items: center;
      min-width: 44px;
      height: 44px;
      font-size: 24px;
    }
  `,
})
export class WidgetSpeedometerComponent {
  protected readonly icons = { wifi };
  protected readonly meanings = MEANINGS;
  protected readonly color = toSignal(
    inject(DownloadSpeed).results.pipe(map(gradeSpeed), startWith('medium' as const)),
    { requireSync: true },
  );
}
