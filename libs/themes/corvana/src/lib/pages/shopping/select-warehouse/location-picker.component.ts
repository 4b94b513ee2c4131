/*
 * Asks in a small dialog for a postal code or the device's position. Both ways end in closing the
 * dialog with a place, which becomes the result of pickLocation; closing without one means that
 * the customer backed out. The type beside the location tells the opener which of the two formats
 * the string has.
 */
import { Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInput } from '@ionic/angular/ion-input';
import { NumberToolsService, PositionService, type Position } from '@qov/core/services';
import { UiMaskDirective } from '@qov/ui';
import { map } from 'rxjs';
import { Dialogs, EnterLeadsOnDirective } from '../../../kit';

/** A postal code of eight digits, or a position with decimal commas: "-23,55;-46,63". */
export interface Place {
  location: string;
  type: 'zip' | 'geo';
}

/** Asks for the customer's location. Resolves to undefined when they back out. */
export const pickLocation = (dialogs: Dialogs) =>
  dialogs.openSmall<Place>(LocationPickerComponent, { name: 'Onde você está?' });

/**
 * Serves as the input's mask and, through its nine characters, as the minimum length of a complete
 * entry.
 */
const POSTAL_CODE = '00000-000';

/** Asks for a postal code, or for the phone's position. */
@Component({
  selector: 'qov-location-picker',
  imports: [EnterLeadsOnDirective, IonButton, IonInput, ReactiveFormsModule, UiMaskDirective],
  templateUrl: './location-picker.component.html',
  styleUrl: './location-picker.component.css',
})
export class LocationPickerComponent {
  private readonly dialogs = inject(Dialogs);
  private readonly numbers = inject(NumberToolsService);
  private readonly position = inject(PositionService);

  protected readonly mask = POSTAL_CODE;
  protected readonly zip = new FormControl('', {
    nonNullable: true,
    validators: [Validators.required, Validators.minLength(POSTAL_CODE.length)],
  });
  /**
   * Undefined until the first change of status, since statusChanges doesn't emit the initial one.
   * That counts as incomplete, which suits the empty field.
   */
  protected readonly isComplete = toSignal(this.zip.statusChanges.pipe(map((status) => status === 'VALID')));

  protected takeZip(): void {
    // An incomplete code does nothing and leaves the dialog open. The location leaves out the
    // mask's hyphen: 12345-678 becomes 12345678.
    if (this.zip.valid)
      this.close({ location: this.numbers.getNumbersFromString(this.zip.value), type: 'zip' });
  }

  protected async takePosition(): Promise<void> {
    // A failed lookup turns into undefined inside the callback, so it leads to the message below
    // instead of rejecting.
    const position = await this.dialogs.during('Buscando localização', () =>
      this.position.current().catch(() => undefined),
    );
    if (position) this.close({ location: written(position), type: 'geo' });
    else if (await this.dialogs.tell('Ops.', 'Não encontramos sua localização')) this.close();
  }

  protected close(place?: Place): void {
    void this.dialogs.close(place);
  }
}

/**
 * Latitude comes first. As the comma becomes the decimal sign, a semicolon has to separate the
 * numbers: 1.5 and -2.25 give "1,5;-2,25".
 */
const written = ({ latitude, longitude }: Position) =>
  [latitude, longitude].map((degrees) => String(degrees).replace('.', ',')).join(';');
