import { Component, DestroyRef, inject, input, output, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { timer } from 'rxjs';

/** Loaded early: when the picture is needed, there may be no connection. */
const PICTURE = new Image();
PICTURE.src = '/assets/corvana/images/alert.svg';

/** Time from a tap on the button to the new request, in which the connection may recover. */
const RETRY_DELAY_MS = 3000;
const BUTTON_DISABLED_MS = 5000;

/** Stands in for a page whose loading failed, and asks the page to load again. */
@Component({
  selector: 'qov-widget-connection-error',
  host: { class: 'instead' },
  imports: [IonButton, IonSpinner],
  template: `
    <img [src]="picture" alt="" width="96" height="120" />
    <p role="alert">Ops. Ocorreu um erro de conexão</p>
    <ion-button [disabled]="btnDisabled()" (click)="retry()">
      @if (btnDisabled()) {
        <ion-spinner slot="start" name="crescent" aria-hidden="true" />
      }
      {{ btnLabel() }}
    </ion-button>
  `,
  styles: `
    :host {
      justify-content: center;
      min-height: 100%;
    }
    ion-spinner {
      width: 20px;
      height: 20px;
      margin-inline-end: var(--qov-space-2);
    }
  `,
})
export class WidgetConnectionErrorComponent {
  private readonly destroyRef = inject(DestroyRef);

  readonly btnLabel = input('Recarregar');
  readonly connErrAction = output<boolean>();

  protected readonly picture = PICTURE.src;
  protected readonly btnDisabled = signal(false);

  protected retry(): void {
    this.btnDisabled.set(true);
    this.after(RETRY_DELAY_MS, () => this.connErrAction.emit(true));
    this.after(BUTTON_DISABLED_MS, () => this.btnDisabled.set(false));
  }

  private after(delay: number, act: () => void): void {
    timer(delay).pipe(takeUntilDestroyed(this.destroyRef)).subscribe(act);
  }
}
