/*
 * Collects photos from the device camera and shows them as a grid of thumbnails, each of which is
 * a button that removes its photo after a question. The list is a two-way `pictures` model shared
 * with the parent, so there is no second copy here to keep in step. Taking and removing both
 * replace that list with a new array, and a camera that fails leaves it as it was.
 */
import { booleanAttribute, Component, inject, input, model } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { PhoneCamera } from '@qov/core/services';
import { camera } from 'ionicons/icons';
import { Dialogs, oneAtATime } from '../../../../kit';
import { DeliveryHelperService } from '../services/delivery-helper.service';

/** The photos that prove what became of a delivery. */
@Component({
  selector: 'qov-proof-photos',
  imports: [IonButton, IonIcon],
  host: { class: 'card panel' },
  template: `
    <b>Fotos:</b>
    <ion-button
      fill="outline"
      expand="block"
      [disabled]="onPhoneOnly() && !phoneCamera.isAvailable"
      (click)="takePicture()"
    >
      <ion-icon slot="start" [icon]="icons.camera" />
      Tirar Foto
    </ion-button>
    @if (pictures().length) {
      <ul>
        @for (picture of pictures(); track $index) {
          <li>
            <button
              type="button"
              [attr.aria-label]="'Remover foto ' + ($index + 1)"
              (click)="removeImage($index)"
            >
              <img alt="" [src]="addressOf(picture)" />
            </button>
          </li>
        }
      </ul>
    }
  `,
  styles: `
    ion-button {
      min-height: 52px;
    }
    ul {
      display: grid;
      grid-template-columns: repeat(2, minmax(0, 1fr));
      gap: var(--qov-space-4);
      margin: var(--qov-space-1) 0 0;
      padding: 0;
      list-style: none;
    }
    button {
      display: block;
      width: 100%;
    }
    img {
      display: block;
      width: 100%;
      aspect-ratio: 1;
      border-radius: var(--qov-radius-m);
      object-fit: cover;
    }
  `,
})
export class ProofPhotosComponent {
  private readonly helper = inject(DeliveryHelperService);
  private readonly dialogs = inject(Dialogs);
  protected readonly phoneCamera = inject(PhoneCamera);
  protected readonly icons = { camera };

  /** JPEGs in base64, without the `data:` prefix. */
  readonly pictures = model.required<readonly string[]>();
  /** Whether the button is disabled on devices without a camera. If not, a tap there opens a message. */
  readonly onPhoneOnly = input(false, { transform: booleanAttribute });

  /**
   * The prefix is added for display only, in the thumbnails and in the removal question. The model
   * itself must keep the bare base64 text.
   */
  protected readonly addressOf = (picture: string) => `data:image/jpeg;base64,${picture}`;

  protected readonly takePicture = oneAtATime(async () => {
    // A tap gets here without a camera only if `onPhoneOnly` is false, since the button is
    // disabled otherwise.
    if (!this.phoneCamera.isAvailable) {
      await this.dialogs.tell('Erro', 'Opção disponível somente para celular');
      return;
    }
    try {
      const picture = await this.phoneCamera.takePhoto(this.helper.cameraOptions);
      // Sets a new array because a signal compares by reference: a push into the old one would not
      // update the view.
      this.pictures.update((taken) => [...taken, picture]);
    } catch (failure) {
      if (this.phoneCamera.isCameraRefused(failure))
        await this.dialogs.tell('Atenção', 'Para tirar fotos o aplicativo precisa de acesso à câmera.');
      // Mostly a driver who has closed the camera without taking a photo.
      else console.warn(failure);
    }
  });

  protected readonly removeImage = oneAtATime(async (place: number) => {
    const picture = this.addressOf(this.pictures()[place]!);
    // Filters by index, so of two identical photos only the tapped one goes: with three photos and
    // `place` 1, those at 0 and 2 stay.
    if (await this.dialogs.ask('Remover Imagem?', '', { picture }))
      this.pictures.update((taken) => taken.filter((_, at) => at !== place));
  });
}
