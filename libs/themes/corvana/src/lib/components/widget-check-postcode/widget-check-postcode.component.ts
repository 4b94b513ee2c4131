/*
 * Takes a postal code, reduces it to digits and asks the server whether a store delivers there.
 * The answer is sorted into three outcomes, and each leads to a different end: close with the
 * digits, tell of the refusal and close empty, or tell of the lost connection and stay open.
 * Callers therefore get a code only after the server has confirmed it.
 */
import { Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInput } from '@ionic/angular/ion-input';
import { pathSegment, whyFailed } from '@qov/core/data';
import { BrevaneDataStore, NumberToolsService } from '@qov/core/services';
import { ShippingMethodModel } from '@qov/plugins/store';
import { UiMaskDirective } from '@qov/ui';
import { firstValueFrom, map } from 'rxjs';
import { Dialogs, EnterLeadsOnDirective, Failures } from '../../kit';

/** Resolves to the digits of a postal code to which a store of the chain delivers, or to undefined. */
export const askPostcode = (dialogs: Dialogs) =>
  dialogs.openSmall<string>(WidgetCheckPostcodeComponent, { name: 'CEP' });

/** Asks for a postal code and checks that a store delivers there, before the customer types a whole address. */
@Component({
  selector: 'qov-widget-check-postcode',
  imports: [EnterLeadsOnDirective, IonButton, IonInput, ReactiveFormsModule, UiMaskDirective],
  template: `
    <form enterLeadsOn [formGroup]="form" (ngSubmit)="checkPostcode()">
      <p>Por favor digite seu CEP</p>
      <ion-input
        fill="outline"
        formControlName="postal_code"
        aria-label="CEP"
        inputmode="numeric"
        mask="00000-000"
        placeholder="00000-000"
      />
      <div class="actions">
        <ion-button fill="clear" color="danger" (click)="closePopover()">Cancelar</ion-button>
        <ion-button type="submit" [disabled]="!isFilled()">OK</ion-button>
      </div>
    </form>
  `,
  styleUrl: '../widget-add-voucher/popover-form.css',
})
export class WidgetCheckPostcodeComponent {
  private readonly dialogs = inject(Dialogs);
  private readonly failures = inject(Failures);
  private readonly store = inject(BrevaneDataStore);
  private readonly numberTools = inject(NumberToolsService);

  protected readonly form = new FormGroup({
    postal_code: new FormControl('', { nonNullable: true, validators: Validators.required }),
  });
  /**
   * Has no value until the form first reports a status, so OK starts disabled.
   */
  protected readonly isFilled = toSignal(this.form.statusChanges.pipe(map((status) => status === 'VALID')));

  async checkPostcode(): Promise<void> {
    // "01310-100" becomes "01310100". Text without digits leaves nothing to ask for, and the
    // method ends without a message.
    const cep = this.numberTools.getNumbersFromString(this.form.getRawValue().postal_code);
    if (!cep) return;
    const answer = await this.dialogs.during('Verificando', () => this.askServer(cep));
    // The digits are the dialog's result. On "unanswered" the popover stays open with its text, so
    // the customer can submit again. On "refused" it closes once the message resolves to a truthy
    // value.
    if (answer === 'served') await this.dialogs.close(cep);
    else if (answer === 'unanswered') await this.failures.tellNoConnection();
    else if (await this.dialogs.tell('Ops.', 'Não entregamos para esse CEP :(')) this.closePopover();
  }

  closePopover(): void {
    void this.dialogs.close();
  }

  /**
   * Turns failures into a plain outcome, so checkPostcode needs no error handling of its own.
   */
  private async askServer(cep: string): Promise<'served' | 'refused' | 'unanswered'> {
    const url = `api/store/shipping-method/${pathSegment(cep)}/postal_code_availability/`;
    // The explicit URL takes the place of a lookup by id, hence the two nulls.
    const request = this.store.findRecord(ShippingMethodModel, null, null, { Authorization: 'none' }, url);
    try {
      // Awaited inside the try block, so that a failed request lands in the catch.
      const method = await firstValueFrom(request);
      // The request can succeed without a shipping method, and then the missing id means that
      // nobody delivers there.
      return method.id ? 'served' : 'refused';
    } catch (failure) {
      // A 404 is a real answer about the code, but a network error or a 503 says nothing about it
      // and must not be shown as a refusal.
      return whyFailed(failure).isRefused ? 'refused' : 'unanswered';
    }
  }
}
