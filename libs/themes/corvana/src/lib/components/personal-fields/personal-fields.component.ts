import { Component, inject, input } from '@angular/core';
import { ControlContainer, FormGroupDirective, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonInput } from '@ionic/angular/ion-input';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { UiFieldMessageComponent, UiMaskDirective } from '@qov/ui';

/** Fields for persons, not companies. The form around has the controls `dob`, `gender` and `marital_status`. */
@Component({
  selector: 'qov-personal-fields',
  imports: [
    IonInput,
    IonSelect,
    IonSelectOption,
    ReactiveFormsModule,
    UiFieldMessageComponent,
    UiMaskDirective,
  ],
  viewProviders: [{ provide: ControlContainer, useExisting: FormGroupDirective }],
  template: `
    <div>
      <ion-input
        formControlName="dob"
        fill="outline"
        labelPlacement="floating"
        placeholder="exemplo: 21/08/1990"
        inputmode="numeric"
        autocomplete="bday"
        enterkeyhint="next"
        mask="00/00/0000"
      >
        <span slot="label" [class.required]="isBirthRequired">{{ birthLabel() }}</span>
      </ion-input>
      @for (problem of birthProblems; track problem) {
        <ui-field-message>{{ problem }}</ui-field-message>
      }
    </div>
    <ion-select
      formControlName="gender"
      fill="outline"
      labelPlacement="floating"
      label="Gênero"
      placeholder="Selecione o seu gênero"
      interface="action-sheet"
      cancelText="Cancelar"
      [interfaceOptions]="{ header: 'Gênero' }"
    >
      <ion-select-option value="F">Feminino</ion-select-option>
      <ion-select-option value="M">Masculino</ion-select-option>
      <ion-select-option value="O">Outro</ion-select-option>
      <ion-select-option value="I">Não informar</ion-select-option>
    </ion-select>
    <ion-select
      formControlName="marital_status"
      fill="outline"
      labelPlacement="floating"
      interface="action-sheet"
      cancelText="Cancelar"
      [label]="statusLabel()"
      [interfaceOptions]="{ header: statusLabel() }"
    >
      <ion-select-option value="S">Solteiro(a)</ion-select-option>
      <ion-select-option value="C">Casado(a)</ion-select-option>
      <ion-select-option value="D">Divorciado(a)</ion-select-option>
      <ion-select-option value="V">Viúvo(a)</ion-select-option>
    </ion-select>
  `,
  // The form around lays out these fields like its own.
  styles: ':host { display: contents; }',
})
export class PersonalFieldsComponent {
  private readonly container = inject(FormGroupDirective);

  readonly birthLabel = input('Data de nascimento');
  readonly statusLabel = input('Estado civil');

  protected get isBirthRequired(): boolean {
    return this.container.form.get('dob')!.hasValidator(Validators.required);
  }

  /** One message for each check that the date of birth fails. */
  protected get birthProblems(): string[] {
    const field = this.container.form.get('dob')!;
    if (!field.touched) return [];
    return [
      ...(field.hasError('required') ? ['Preencher a Data de Nascimento'] : []),
      ...(field.hasError('invalidDate') ? ['Data de Nascimento inválida'] : []),
    ];
  }
}
