import { Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, ReactiveFormsModule, Validators } from '@angular/forms';
import { AlertController } from '@ionic/angular/alert-controller';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInput } from '@ionic/angular/ion-input';
import { LoadingController } from '@ionic/angular/loading-controller';
import { PopoverController } from '@ionic/angular/popover-controller';
import { NumberToolsService, PositionService, type Position } from '@qov/core/services';
import { UiMaskDirective } from '@qov/ui';
import { map } from 'rxjs';

/** A postal code of eight digits, or a position written "latitude;longitude". */
export interface Place {
  location: string;
  type: 'zip' | 'geo';
}

/** Asks where the customer is; undefined when he would rather not say. */
export async function pickLocation(popovers: PopoverController): Promise<Place | undefined> {
  const popover = await popovers.create({ component: LocationPickerComponent });
  await popover.present();
  return (await popover.onWillDismiss<Place>()).data;
}

const POSTAL_CODE = '00000-000';

/** Asks for a postal code, or for the phone's position. */
@Component({
  selector: 'qov-location-picker',
  imports: [IonButton, IonInput, ReactiveFormsModule, UiMaskDirective],
  templateUrl: './location-picker.component.html',
  styleUrl: './location-picker.component.css',
})
export class LocationPickerComponent {
  private readonly popovers = inject(PopoverController);
  private readonly alerts = inject(AlertController);
  private readonly loadings = inject(LoadingController);
  private readonly numbers = inject(NumberToolsService);
  private readonly position = inject(PositionService);

  protected readonly mask = POSTAL_CODE;
  protected readonly zip = new FormControl('', {
    nonNullable: true,
    validators: [Validators.required, Validators.minLength(POSTAL_CODE.length)],
  });
  protected readonly isComplete = toSignal(this.zip.statusChanges.pipe(map((status) => status === 'VALID')));

  protected takeZip(): void {
    if (this.zip.valid)
      this.close({ location: this.numbers.getNumbersFromString(this.zip.value), type: 'zip' });
  }

  protected async takePosition(): Promise<void> {
    const overlay = await this.loadings.create({ message: 'Buscando localização' });
    await overlay.present();
    const position = await this.position.current().catch(() => undefined);
    await overlay.dismiss();
    if (position) this.close({ location: written(position), type: 'geo' });
    else await this.tellNotFound();
  }

  private async tellNotFound(): Promise<void> {
    const alert = await this.alerts.create({
      header: 'Ops.',
      message: 'Não encontramos sua localização',
      buttons: [{ text: 'OK', handler: () => this.close() }],
    });
    await alert.present();
  }

  protected close(place?: Place): void {
    void this.popovers.dismiss(place);
  }
}

const written = ({ latitude, longitude }: Position) =>
  [latitude, longitude].map((degrees) => String(degrees).replace('.', ',')).join(';');
