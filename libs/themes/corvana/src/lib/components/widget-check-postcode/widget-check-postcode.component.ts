import { Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { AlertController } from '@ionic/angular/alert-controller';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInput } from '@ionic/angular/ion-input';
import { LoadingController } from '@ionic/angular/loading-controller';
import { PopoverController } from '@ionic/angular/popover-controller';
import { ErrorResponse, pathSegment } from '@qov/core/data';
import { BrevaneDataStore, NumberToolsService } from '@qov/core/services';
import { ShippingMethodModel } from '@qov/plugins/store';
import { UiMaskDirective } from '@qov/ui';
import { firstValueFrom, map } from 'rxjs';
import { ConnectionGuard } from '../../guards/connection.guard';

/** Resolves to the digits of a postal code to which the store delivers, or to nothing. */
export async function askPostcode(popovers: PopoverController): Promise<string | undefined> {
  const popover = await popovers.create({ component: WidgetCheckPostcodeComponent });
  await popover.present();
  return (await popover.onWillDismiss<string>()).data;
}

/** Asks for a postal code and whether anybody delivers there, before a whole address is typed in vain. */
@Component({
  selector: 'qov-widget-check-postcode',
  imports: [IonButton, IonInput, ReactiveFormsModule, UiMaskDirective],
  template: `
    <form [formGroup]="form" (ngSubmit)="checkPostcode()">
      <p>Por favor digite seu CEP</p>
      <ion-input
        fill="outline"
        formControlName="postal_code"
        aria-label="CEP"
        inputmode="numeric"
        mask="00000-000"
        placeholder="00000-000"
        [maxlength]="9"
      />
      <div class="answers">
        <ion-button fill="clear" color="danger" (click)="closePopover()">Cancelar</ion-button>
        <ion-button type="submit" [disabled]="!isFilled()">OK</ion-button>
      </div>
    </form>
  `,
  styleUrl: '../widget-add-voucher/popover-form.css',
})
export class WidgetCheckPostcodeComponent {
  private readonly popovers = inject(PopoverController);
  private readonly overlays = inject(LoadingController);
  private readonly alerts = inject(AlertController);
  private readonly connection = inject(ConnectionGuard);
  private readonly store = inject(BrevaneDataStore);
  private readonly numberTools = inject(NumberToolsService);

  protected readonly form = new FormGroup({
    postal_code: new FormControl('', { nonNullable: true, validators: Validators.required }),
  });
  protected readonly isFilled = toSignal(this.form.statusChanges.pipe(map((status) => status === 'VALID')));

  async checkPostcode(): Promise<void> {
    const cep = this.numberTools.getNumbersFromString(this.form.getRawValue().postal_code);
    if (!cep) return;
    const overlay = await this.overlays.create({ message: 'Verificando' });
    await overlay.present();
    const answer = await this.askServer(cep);
    await overlay.dismiss();
    if (answer === 'served') await this.popovers.dismiss(cep);
    else if (answer === 'refused') await this.refuse();
    else await this.connection.showAlert();
  }

  closePopover(): void {
    void this.popovers.dismiss();
  }

  private async askServer(cep: string): Promise<'served' | 'refused' | 'unanswered'> {
    const url = `api/store/shipping-method/${pathSegment(cep)}/postal_code_availability/`;
    const request = this.store.findRecord(ShippingMethodModel, null, null, { Authorization: 'none' }, url);
    try {
      const method = await firstValueFrom(request);
      return method.id ? 'served' : 'refused';
    } catch (failure) {
      return failure instanceof ErrorResponse && failure.status === 0 ? 'unanswered' : 'refused';
    }
  }

  private async refuse(): Promise<void> {
    const alert = await this.alerts.create({
      header: 'Ops.',
      message: 'Não entregamos para esse CEP :(',
      buttons: [{ text: 'OK', handler: () => this.closePopover() }],
    });
    await alert.present();
  }
}
