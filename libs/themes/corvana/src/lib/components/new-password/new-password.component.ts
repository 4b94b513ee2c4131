import { Component, input } from '@angular/core';
import { ReactiveFormsModule, type FormControl } from '@angular/forms';
import { IonInput } from '@ionic/angular/ion-input';
import { UiPasswordToggleComponent } from '@qov/ui';

/**
 * The two fields for a new password, with their error messages. The content is the label of the first field; an
 * element with the attribute `repeated` is the label of the second.
 */
@Component({
  selector: 'qov-new-password',
  imports: [IonInput, ReactiveFormsModule, UiPasswordToggleComponent],
  template: `
    <ion-input
      fill="outline"
      type="password"
      autocomplete="new-password"
      enterkeyhint="next"
      [formControl]="password()"
      [labelPlacement]="labelPlacement()"
      [errorText]="password().value ? 'Senha deve ter pelo menos 6 caracteres' : missing()"
    >
      <span slot="label"><ng-content /></span>
      <ui-password-toggle />
    </ion-input>
    <ion-input
      fill="outline"
      type="password"
      autocomplete="new-password"
      enterkeyhint="go"
      [formControl]="repeated()"
      [labelPlacement]="labelPlacement()"
      [errorText]="repeated().value ? 'Senhas não estão iguais.' : 'Preencher a confirmação de senha'"
    >
      <span slot="label"><ng-content select="[repeated]" /></span>
      <ui-password-toggle />
    </ion-input>
  `,
  // The form around lays out these fields like its own.
  styles: ':host { display: contents; }',
})
export class NewPasswordComponent {
  readonly password = input.required<FormControl<string>>();
  readonly repeated = input.required<FormControl<string>>();
  readonly labelPlacement = input<'floating' | 'stacked'>('floating');
  /** Error message of the first field while it is empty. */
  readonly missing = input('Preencher a senha');
}
