import { Component, DestroyRef, inject, input, type OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ControlContainer, FormGroupDirective, ReactiveFormsModule, type FormGroup } from '@angular/forms';
import { IonInput } from '@ionic/angular/ion-input';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { AddressModel } from '@qov/core/data';
import { BrevaneDataStore, NumberToolsService } from '@qov/core/services';
import { UiMaskDirective } from '@qov/ui';
import {
  catchError,
  distinctUntilChanged,
  EMPTY,
  finalize,
  map,
  startWith,
  switchMap,
  tap,
  timeout,
  type Observable,
} from 'rxjs';
import { filled } from '../../kit';

const STATES = 'AC AL AP AM BA CE DF ES GO MA MT MS MG PA PB PR PE PI RJ RN RS RO RR SC SP SE TO'.split(' ');

/** The fields that a postal code fills in. */
const FILLED_FIELDS = ['street_address_1', 'street_address_3', 'city', 'state'] as const;

/** The form can't be sent while it waits for a place. */
const LOOKUP_TIMEOUT_MS = 10_000;

/**
 * The fields that tell where an address lies, for a form that has them as `postal_code`, `street_address_1`,
 * `number`, `street_address_2`, `street_address_3`, `city` and `state`. The postal code fills in what follows
 * from it.
 */
@Component({
  selector: 'qov-address-fields',
  imports: [IonInput, IonSelect, IonSelectOption, ReactiveFormsModule, UiMaskDirective],
  viewProviders: [{ provide: ControlContainer, useExisting: FormGroupDirective }],
  templateUrl: './address-fields.component.html',
  styleUrl: './address-fields.component.css',
})
export class AddressFieldsComponent implements OnInit {
  private readonly container = inject(FormGroupDirective);
  private readonly store = inject(BrevaneDataStore);
  private readonly numbers = inject(NumberToolsService);
  private readonly destroyRef = inject(DestroyRef);

  /** The initial postal code of a new address. */
  readonly postalCode = input<string | null>();
  readonly streetLabel = input('Logradouro');

  protected readonly states = STATES;
  /** The postal code whose place stands in the fields. Any other complete code is looked up. */
  private known = '';

  private get form(): FormGroup {
    return this.container.form;
  }

  ngOnInit(): void {
    const field = this.form.get('postal_code')!;
    if (this.postalCode()) field.setValue(this.postalCode());
    // Without a town, the customer has left a step of the sign-up before the place of the code was known.
    if (this.form.get('city')!.value) this.known = this.numbers.getNumbersFromString(field.value as string);
    field.valueChanges
      .pipe(
        startWith(field.value),
        map((code: string) => this.numbers.getNumbersFromString(code)),
        distinctUntilChanged(),
        // Any change of the code, even to an incomplete one, cancels the request for the former code.
        switchMap((code) => (code.length === 8 && code !== this.known ? this.fillFrom(code) : EMPTY)),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe();
  }

  protected isRequired(name: string): boolean {
    return this.form.get(name)!.hasValidator(filled);
  }

  private fillFrom(code: string): Observable<unknown> {
    const url = `api/address/${code}/postal_code/`;
    const codeField = this.form.get('postal_code')!;
    const fields = FILLED_FIELDS.map((name) => ({ name, field: this.form.get(name)! }));
    const former = fields
      .filter(({ field }) => field.pristine)
      .map(({ field }) => ({ field, text: field.value as string }));
    // The place of the former code must not stay with this one if the customer leaves before the answer.
    for (const { field } of former) field.reset('');
    const before = this.form.getRawValue();
    codeField.markAsPending();
    return this.store.findRecord(AddressModel, null, null, { Authorization: 'none' }, url).pipe(
      timeout(LOOKUP_TIMEOUT_MS),
      tap((place) => {
        this.known = code;
        for (const { name, field } of fields) {
          const isTypedSince = field.value !== before[name];
          // The code of a whole town says nothing about the street that the customer has typed.
          if (!isTypedSince && (field.pristine || place[name])) field.reset(place[name] ?? '');
        }
      }),
      catchError(() => EMPTY),
      finalize(() => {
        if (this.destroyRef.destroyed) return;
        if (this.known !== code) for (const { field, text } of former) if (!field.value) field.reset(text);
        codeField.updateValueAndValidity();
      }),
    );
  }
}
