/*
 * Builds and shows the form about the receiver of an order, and turns its values into the proof to
 * be saved. The page creates the group with the factory and passes it in, so it holds the values
 * and validity itself, while the component renders the fields and reports a submit. The converted
 * result has the two fields that `send` of `stopEnd` takes.
 */
import { Component, input, output } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonInput } from '@ionic/angular/ion-input';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { QOVValidators } from '@qov/core/data';
import { UiTaxvatInputComponent } from '@qov/ui';
import { EnterLeadsOnDirective } from '../../../kit';

/**
 * A factory, so that pages do not share one group and its values. Notes may stay empty; the other
 * two fields are required. With `nonNullable`, a reset goes back to '' and `proofOf` needs no null
 * checks.
 */
export const receiverForm = () =>
  new FormGroup({
    name: new FormControl('', { nonNullable: true, validators: [Validators.required] }),
    notes: new FormControl('', { nonNullable: true }),
    recipient_taxvat: new FormControl('', {
      nonNullable: true,
      validators: [Validators.required, QOVValidators.cpf()],
    }),
  });

type ReceiverForm = ReturnType<typeof receiverForm>;

/** The form as the server stores it: the name is the first line of the notes, after the label `word`. */
export function proofOf(form: ReceiverForm, word: 'Nome' | 'Recebedor') {
  const { name, notes, recipient_taxvat } = form.getRawValue();
  // Name "Ana" with notes "Portão azul" and the word "Recebedor" gives "Recebedor: Ana", a line
  // break, then "Observações: Portão azul"; empty notes leave just the first line. Equal input
  // must give equal text, because `stopEnd` compares the saved notes with those it sent to
  // recognise its own save.
  return {
    recipient_taxvat,
    notes: [`${word}: ${name}`, ...(notes ? [`Observações: ${notes}`] : [])].join('\n'),
  };
}

/** The form for the person who receives an order: name, taxpayer number and notes. */
@Component({
  selector: 'qov-receiver-form',
  imports: [EnterLeadsOnDirective, IonInput, IonTextarea, ReactiveFormsModule, UiTaxvatInputComponent],
  template: `
    <form enterLeadsOn class="card panel" [formGroup]="form()" (ngSubmit)="filled.emit()">
      <b>Nome:</b>
      <ion-input
        formControlName="name"
        fill="outline"
        aria-label="Nome"
        errorText="Preencher o nome"
        placeholder="Nome do recebedor"
        autocapitalize="words"
        autocomplete="off"
        enterkeyhint="next"
        spellcheck="true"
      />
      <b>Observações:</b>
      <ion-textarea
        formControlName="notes"
        fill="outline"
        aria-label="Observações"
        placeholder="Escreva aqui as observações"
        autocapitalize="sentences"
        autoGrow
        rows="2"
        spellcheck="true"
      />
      <b>{{ taxvatLabel() }}</b>
      <ui-taxvat-input controlName="recipient_taxvat" placeholder="CPF" [group]="form()" />
    </form>
  `,
  styles: `
    form {
      gap: var(--qov-space-1);
    }
    b:not(:first-child) {
      margin-top: var(--qov-space-3);
    }
  `,
})
export class ReceiverFormComponent {
  readonly form = input.required<ReceiverForm>();
  readonly taxvatLabel = input.required<string>();

  /** Enter was pressed in the last field. */
  readonly filled = output();
}
