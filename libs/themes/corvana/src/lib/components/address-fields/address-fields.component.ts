import { Component, DestroyRef, inject, input, type OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  ControlContainer,
  FormGroupDirective,
  ReactiveFormsModule,
  type AbstractControl,
} from '@angular/forms';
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
  NEVER,
  of,
  pairwise,
  startWith,
  switchMap,
  tap,
  type Observable,
} from 'rxjs';
import { filled } from '../../kit';

const STATES = 'AC AL AP AM BA CE DF ES GO MA MT MS MG PA PB PR PE PI RJ RN RS RO RR SC SP SE TO'.split(' ');

/** The fields that a postal code fills in. */
const FILLED_FIELDS = ['street_address_1', 'street_address_3', 'city', 'state'] as const;

/** How long the form can't be sent while it waits for a place. A later answer still fills it in. */
const LOOKUP_TIMEOUT_MS = 10_000;

/**
 * The fields that tell where an address lies, for a form that has them as `postal_code`, `street_address_1`,
 * `number`, `street_address_2`, `street_address_3`, `city` and `state`. The postal code fills in what follows
 * from it. `place_code` is the code whose place stands there, or empty: any other complete code is looked up.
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
  private isLookingUp = false;

  ngOnInit(): void {
    const [code, placeCode] = [this.field('postal_code'), this.field('place_code')];
    // Keeps the form from being sent with the place of the former code.
    const isPlaceKnown = () => (this.isLookingUp ? NEVER : of(null));
    code.addAsyncValidators(isPlaceKnown);
    this.destroyRef.onDestroy(() => code.removeAsyncValidators(isPlaceKnown));
    if (this.postalCode()) code.setValue(this.postalCode());
    const digitsOf = (text: string) => this.numbers.getNumbersFromString(text);
    let former = digitsOf(code.value as string) === placeCode.value ? this.place : '';
    code.valueChanges
      .pipe(
        startWith(code.value),
        map(digitsOf),
        startWith(''),
        distinctUntilChanged(),
        pairwise(),
        // Any change of the code, even to an incomplete one, cancels the request for the former code.
        switchMap(([before, digits]) => {
          if (before === placeCode.value) former = this.place;
          // Typed over, the place isn't that of its code any more.
          else if (this.place !== former) placeCode.setValue('');
          return digits.length === 8 && digits !== placeCode.value ? this.fillFrom(digits) : EMPTY;
        }),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe();
  }

  protected isRequired(name: string): boolean {
    return this.field(name).hasValidator(filled);
  }

  private field(name: string): AbstractControl {
    return this.container.form.get(name)!;
  }

  private get place(): string {
    return FILLED_FIELDS.map((name) => this.field(name).value as string).join('\n');
  }

  private fillFrom(code: string): Observable<unknown> {
    const url = `api/address/${code}/postal_code/`;
    const before = this.container.form.getRawValue();
    const setLookingUp = (isLookingUp: boolean) => {
      this.isLookingUp = isLookingUp;
      this.field('postal_code').updateValueAndValidity();
    };
    setLookingUp(true);
    const timeout = setTimeout(() => setLookingUp(false), LOOKUP_TIMEOUT_MS);
    return this.store.findRecord(AddressModel, null, null, { Authorization: 'none' }, url).pipe(
      tap((place) => {
        for (const name of FILLED_FIELDS) {
          const field = this.field(name);
          const isTypedSince = field.value !== before[name];
          // The code of a whole town takes away the street of another one, but none that the customer has typed.
          const isKept = !place[name] && (field.dirty || !before.city);
          if (isTypedSince || isKept) continue;
          field.markAsPristine();
          field.setValue(place[name] ?? '');
        }
        this.field('place_code').setValue(code);
      }),
      catchError(() => EMPTY),
      finalize(() => {
        clearTimeout(timeout);
        setLookingUp(false);
      }),
    );
  }
}
