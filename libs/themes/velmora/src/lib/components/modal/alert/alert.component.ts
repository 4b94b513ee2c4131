import { Component, inject, input } from '@angular/core';
import { ModalController } from '@ionic/angular/modal-controller';

/** A message of the web theme that the visitor confirms. This app doesn't use it. */
@Component({
  selector: 'alert-dialog',
  template: `
    <header>
      <h2>{{ title() }}</h2>
      <button type="button" aria-label="Close" (click)="end('Cross click', 'dismiss')">&times;</button>
    </header>
    @if (content()) {
      <p class="message">{{ content() }}</p>
    }
    <footer>
      @if (cancelButton()) {
        <button type="button" class="m-auto btn {{ cancelClass() }}" (click)="end('Close click', 'close')">
          Não
        </button>
      }
      <button type="button" class="m-auto btn {{ confirmClass() }}" (click)="end('Ok click', 'close')">
        Sim
      </button>
    </footer>
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--qov-space-4);
      padding: var(--qov-space-5);
      color: var(--ion-text-color);
    }
    header,
    footer {
      display: flex;
      align-items: center;
      justify-content: space-between;
      gap: var(--qov-space-2);
    }
    h2 {
      margin: 0;
      font-size: var(--qov-text-xl);
      font-weight: 800;
    }
    .message {
      white-space: pre-line;
    }
    button {
      min-width: 44px;
      min-height: 44px;
      border: 0;
      border-radius: var(--qov-radius-pill);
      background: none;
      color: inherit;
      font: inherit;
      font-weight: 700;
    }
    .btn {
      padding-inline: var(--qov-space-5);
      margin-inline: auto;
    }
    .btn-success {
      background: var(--ion-color-success);
      color: var(--ion-color-success-contrast);
    }
    .btn-danger {
      background: var(--ion-color-danger);
      color: var(--ion-color-danger-contrast);
    }
  `,
})
export class AlertComponent {
  readonly title = input('Alerta!');
  readonly content = input<string>();
  readonly cancelButton = input(false);
  readonly cancelClass = input('btn-danger');
  readonly confirmClass = input('btn-success');

  private readonly modals = inject(ModalController);

  protected end(result: 'Ok click' | 'Close click' | 'Cross click', role: 'close' | 'dismiss'): void {
    void this.modals.dismiss(result, role);
  }
}
