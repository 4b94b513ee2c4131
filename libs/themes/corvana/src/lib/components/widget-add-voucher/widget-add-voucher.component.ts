/*
 * Opens a small dialog with one field for a voucher code and closes it with that code in capitals,
 * or with nothing on cancel. Typing and scanning both fill the same form control, so the OK button
 * and the submit step treat them alike. A scan does not submit: the customer still confirms it.
 */
import { Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInput } from '@ionic/angular/ion-input';
import { BarcodeScanner } from '@qov/core/services';
import { map } from 'rxjs';
import { Dialogs, EnterLeadsOnDirective } from '../../kit';

/** Resolves to the code that the customer gives, or to undefined when they back out. */
export const askVoucher = (dialogs: Dialogs) =>
  dialogs.openSmall<string>(WidgetAddVoucherComponent, { name: 'Cupom' });

/** Asks for the code of a voucher, typed or scanned. The caller has the server check it. */
@Component({
  selector: 'qov-widget-add-voucher',
  imports: [EnterLeadsOnDirective, IonButton, IonInput, ReactiveFormsModule],
  template: `
    <form enterLeadsOn [formGroup]="form" (ngSubmit)="sendVoucherToCart()">
      <p>Por favor digite o cupom</p>
      <div class="code">
        <ion-input
          fill="outline"
          formControlName="voucher"
          aria-label="Cupom"
          autocapitalize="characters"
          autocomplete="off"
          enterkeyhint="done"
          [attr.maxlength]="9"
        />
        <button type="button" aria-label="Ler código de barras" (click)="scanVoucher()">
          <img src="/assets/corvana/images/barcode.svg" alt="" width="28" height="28" />
        </button>
      </div>
      <div class="actions">
        <ion-button fill="clear" color="danger" (click)="closePopover()">Cancelar</ion-button>
        <ion-button type="submit" [disabled]="!isFilled()">OK</ion-button>
      </div>
    </form>
  `,
  styles: `
    .code {
      display: grid;
      grid-template-columns: 1fr 48px;
      align-items: center;
    }
    ion-input {
      text-transform: uppercase;
    }
    .code button {
      display: grid;
      place-items: center;
      height: 48px;
    }
  `,
  styleUrl: './popover-form.css',
})
export class WidgetAddVoucherComponent {
  private readonly dialogs = inject(Dialogs);
  private readonly scanner = inject(BarcodeScanner);

  protected readonly form = new FormGroup({
    voucher: new FormControl('', { nonNullable: true, validators: Validators.required }),
  });
  /**
   * Undefined until the form first reports a status, which keeps OK disabled on opening. A scanned
   * code enables it too, because setValue reports a status as typing does.
   */
  protected readonly isFilled = toSignal(this.form.statusChanges.pipe(map((status) => status === 'VALID')));

  sendVoucherToCart(): void {
    const { voucher } = this.form.getRawValue();
    // The input's text-transform changes just the look, so the value is converted here: "abc123"
    // closes with "ABC123". With an empty field the dialog stays open.
    if (voucher) void this.dialogs.close(voucher.toUpperCase());
  }

  closePopover(): void {
    void this.dialogs.close();
  }

  async scanVoucher(): Promise<void> {
    // Without a scanner the default message of showErrorMessage applies, and scan() is not called.
    if (!this.scanner.isAvailable) return this.showErrorMessage();
    try {
      const voucher = await this.scanner.scan();
      // A closed camera gives undefined, and then what was typed before stays. Setting the control
      // bypasses the input's maxlength, so a longer scanned code is kept whole.
      if (voucher) this.form.setValue({ voucher });
    } catch {
      await this.showErrorMessage(
        'Ocorreu um erro na leitura do código de barras, por favor tente novamente.',
      );
    }
  }

  async showErrorMessage(message = 'Opção disponível apenas para celulares'): Promise<void> {
    await this.dialogs.tell('Ops.', message, 'Ok');
  }
}
