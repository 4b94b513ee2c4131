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
  map,
  skip,
  startWith,
  switchMap,
  tap,
  type Observable,
} from 'rxjs';
import { filled } from '../../kit';

const STATES = 'AC AL AP AM BA CE DF ES GO MA MT MS MG PA PB PR PE PI RJ RN RS RO RR SC SP SE TO'.split(' ');

/** The fields that a postal code fills in. */
const FILLED_FIELDS = ['street_address_1', 'street_address_3', 'city', 'state'] as const;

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
  /** The place that stood there before the present lookup. */
  private former: Record<string, unknown> = {};

  private get form(): FormGroup {
    return this.container.form;
  }

  ngOnInit(): void {
    const field = this.form.get('postal_code')!;
    // The customer may have left a step of the sign-up before the place of the typed code was known.
    const isPlaceMissing = !this.form.get('city')!.value;
    field.valueChanges
      .pipe(
        // A key that changes nothing must not replace the place that is stored for the code.
        startWith(isPlaceMissing ? '' : field.value),
        map((code: string) => this.numbers.getNumbersFromString(code)),
        distinctUntilChanged(),
        skip(1),
        // Any change of the code, even to an incomplete one, cancels the request for the former code.
        switchMap((code) => (code.length === 8 ? this.fillFrom(code) : EMPTY)),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe();
    if (this.postalCode() || isPlaceMissing) field.setValue(this.postalCode() ?? field.value);
    // The place of the former code must not stay with a new one: the next visit looks it up.
    this.destroyRef.onDestroy(() => {
      for (const [name, value] of Object.entries(this.former)) {
        const field = this.form.get(name)!;
        if (field.value === value) field.setValue('');
      }
    });
  }

  protected isRequired(name: string): boolean {
    return this.form.get(name)!.hasValidator(filled);
  }

  private fillFrom(code: string): Observable<unknown> {
    const url = `api/address/${code}/postal_code/`;
    const values = this.form.getRawValue();
    const before = Object.fromEntries(FILLED_FIELDS.map((name) => [name, values[name]]));
    this.former = before;
    const field = this.form.get('postal_code')!;
    // Keeps the form from being sent with the place of the former code.
    field.markAsPending();
    return this.store.findRecord(AddressModel, null, null, { Authorization: 'none' }, url).pipe(
      tap((place) => {
        for (const name of FILLED_FIELDS) {
          const field = this.form.get(name)!;
          // Keep what the customer has typed while the request was under way, and what the code of a whole town leaves out.
          if (field.value === before[name] && (place[name] || place.street_address_1))
            field.setValue(place[name] ?? '');
        }
      }),
      catchError(() => EMPTY),
      tap({
        complete: () => {
          this.former = {};
          field.updateValueAndValidity();
        },
      }),
    );
  }
}
