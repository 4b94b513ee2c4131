import { Component, effect, input, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { documentTextOutline } from 'ionicons/icons';

/** Shows a file: the picture itself, or the icon of a document for any other file. */
@Component({
  selector: 'qov-file-picture',
  imports: [IonIcon],
  host: { role: 'img', '[attr.aria-label]': 'name()' },
  template: `
    @if (shown(); as address) {
      <img alt="" loading="lazy" [src]="address" (error)="shown.set('')" />
    } @else {
      <ion-icon [icon]="icons.documentTextOutline" />
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template: minmax(0, 1fr) / minmax(0, 1fr);
      height: 9rem;
      place-items: center;
      overflow: hidden;
      background: var(--ion-color-light);
    }
    img {
      width: 100%;
      height: 100%;
      /* Small pictures keep their size; large ones are shown whole. */
      object-fit: scale-down;
    }
    ion-icon {
      color: var(--ion-color-medium);
      font-size: 4rem;
    }
  `,
})
export class FilePictureComponent {
  /** The address of a stored file, empty if it is no picture, or a file that only the phone has. */
  readonly address = input.required<string | File>();
  readonly name = input.required<string>();

  protected readonly icons = { documentTextOutline };
  protected readonly shown = signal('');

  constructor() {
    effect((onCleanup) => {
      const address = this.address();
      const shown = typeof address === 'string' ? address : URL.createObjectURL(address);
      this.shown.set(shown);
      onCleanup(() => URL.revokeObjectURL(shown));
    });
  }
}
