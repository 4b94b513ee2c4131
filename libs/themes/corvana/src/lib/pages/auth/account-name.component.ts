import { Component, computed, effect, ElementRef, inject, input, model } from '@angular/core';
import { ReactiveFormsModule, type FormControl, type FormGroup } from '@angular/forms';
import { IonInput } from '@ionic/angular/ion-input';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonSegment } from '@ionic/angular/ion-segment';
import { IonSegmentButton } from '@ionic/angular/ion-segment-button';
import { UiTaxvatInputComponent } from '@qov/ui';

type Kind = 'username' | 'email';

/** Asks for the customer's account, which they name by taxpayer number or e-mail address. */
@Component({
  selector: 'qov-account-name',
  imports: [IonInput, IonLabel, IonSegment, IonSegmentButton, ReactiveFormsModule, UiTaxvatInputComponent],
  template: `
    <ion-segment
      mode="ios"
      aria-label="Como identificar sua conta"
      [value]="kind()"
      (ionChange)="kind.set($event.detail.value === 'email' ? 'email' : 'username')"
    >
      <ion-segment-button value="username">
        <ion-label>{{ taxvatLabel() }}</ion-label>
      </ion-segment-button>
      <ion-segment-button value="email"><ion-label>Email</ion-label></ion-segment-button>
    </ion-segment>
    @if (kind() === 'username') {
      <ui-taxvat-input
        autocomplete="username"
        [group]="group()"
        [controlName]="taxvat()"
        [label]="taxvatLabel()"
        [hideCpf]="!allowPJ()"
      />
    } @else {
      <ion-input
        fill="outline"
        label="Email"
        labelPlacement="floating"
        type="email"
        inputmode="email"
        autocomplete="username"
        enterkeyhint="next"
        [formControl]="email()"
        [errorText]="email().value ? 'Email inválido' : 'Preencher o email'"
      />
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--qov-space-3);
    }
  `,
})
export class AccountNameComponent {
  /** The form with a field "email" and one for the taxpayer number. The one that is not shown is disabled. */
  readonly group = input.required<FormGroup>();
  /** The name of the field for the taxpayer number. */
  readonly taxvat = input.required<string>();
  /** Whether companies have accounts too: the field then takes a CNPJ as well as a CPF. */
  readonly allowPJ = input(true);
  readonly kind = model<Kind>('username');

  protected readonly taxvatLabel = computed(() => (this.allowPJ() ? 'CPF ou CNPJ' : 'CPF'));
  protected readonly email = computed(() => this.group().controls.email as FormControl<string>);

  constructor() {
    // Capture phase: runs before the field for the taxpayer number removes the letters of an e-mail address.
    inject<ElementRef<HTMLElement>>(ElementRef).nativeElement.addEventListener(
      'input',
      ({ target }) => this.moveAddress((target as HTMLInputElement).value),
      { capture: true },
    );
    effect(() => {
      const { [this.taxvat()]: number, email } = this.group().controls;
      const [used, other] = this.kind() === 'email' ? [email, number] : [number, email];
      other!.disable();
      used!.enable();
    });
  }

  /** Password managers also fill an e-mail address into the field for the number: it moves to its own. */
  private moveAddress(name: string): void {
    if (this.kind() === 'email' || !/\S@\S/.test(name)) return;
    // The browser hides blanks around an e-mail address, but the form control would keep them.
    this.email().setValue(name.trim());
    this.kind.set('email');
  }
}
