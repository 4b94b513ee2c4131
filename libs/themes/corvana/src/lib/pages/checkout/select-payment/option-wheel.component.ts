/*
 * Lets the customer choose one text from a wheel in a sheet. `pickOption` opens the component with
 * the options and the former choice as its inputs. Turning the wheel updates `picked`, and closing
 * the sheet hands that value, or nothing, back to the caller.
 */
import { Component, inject, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonPicker } from '@ionic/angular/ion-picker';
import { IonPickerColumn } from '@ionic/angular/ion-picker-column';
import { IonPickerColumnOption } from '@ionic/angular/ion-picker-column-option';
import { Dialogs } from '../../../kit';

/** Lets the customer pick an option. Resolves to undefined when they back out. */
export const pickOption = (
  dialogs: Dialogs,
  name: string,
  inputs: { options: string[]; former?: string },
  isWanted: () => boolean,
) => dialogs.open<string>(OptionWheelComponent, { name, inputs, cssClass: 'sheet', isWanted });

/** A wheel of options at the lower edge of the screen. */
@Component({
  selector: 'qov-option-wheel',
  imports: [IonButton, IonPicker, IonPickerColumn, IonPickerColumnOption],
  template: `
    <div class="actions">
      <ion-button fill="clear" color="danger" (click)="dialogs.close()">Cancelar</ion-button>
      <ion-button fill="clear" (click)="dialogs.close(picked())">Confirmar</ion-button>
    </div>
    <ion-picker>
      <ion-picker-column aria-label="Opções" [value]="picked()" (ionChange)="picked.set($event.detail.value)">
        @for (option of options(); track option) {
          <ion-picker-column-option [value]="option">{{ option }}</ion-picker-column-option>
        }
      </ion-picker-column>
    </ion-picker>
  `,
})
export class OptionWheelComponent {
  protected readonly dialogs = inject(Dialogs);

  /**
   * The texts are also the values and the tracking keys, so two equal ones could not be told
   * apart.
   */
  readonly options = input.required<string[]>();
  readonly former = input<string>();

  /**
   * Starts at the former choice or else the first option, so confirming without a turn still gives
   * a value: for A and B without a former choice, A. An empty list gives undefined, the same as
   * backing out.
   */
  protected readonly picked = linkedSignal<string | number | undefined>(
    () => this.former() ?? this.options()[0],
  );
}
