import { Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NetworkStatus } from '@qov/core/services';
import { map } from 'rxjs';

/** A bar over the page while the phone has no connection. */
@Component({
  selector: 'qov-widget-network',
  template: `
    <div role="status">
      @if (isOffline()) {
        <p>Ops. Sem conexão</p>
      }
    </div>
  `,
  styles: `
    :host {
      display: block;
      position: relative;
      z-index: 10;
    }
    p {
      position: absolute;
      inset: 0 0 auto;
      padding: var(--qov-space-2) var(--qov-space-4);
      opacity: 0.85;
      background: var(--ion-color-danger);
      color: var(--ion-color-danger-contrast);
      font-size: var(--qov-text-s);
      font-weight: 700;
      text-align: center;
      transform-origin: top;
      animation: unfold 0.3s ease-in-out;
    }
    @keyframes unfold {
      from {
        transform: scaleY(0);
      }
    }
  `,
})
export class WidgetNetworkComponent {
  /** Undefined until the phone has told whether it has a connection. */
  protected readonly isOffline = toSignal(
    inject(NetworkStatus).isConnected.pipe(map((connected) => !connected)),
  );
}
