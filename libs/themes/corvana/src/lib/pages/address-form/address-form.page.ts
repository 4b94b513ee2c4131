import { Component, computed, inject, input, signal } from '@angular/core';
import { rxResource, toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, type ValidatorFn } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonInput } from '@ionic/angular/ion-input';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { AddressModel, whyFailed } from '@qov/core/data';
import { BrevaneDataStore, NumberToolsService } from '@qov/core/services';
import type { UserModel } from '@qov/core/users';
import { UiMaskDirective } from '@qov/ui';
import { catchError, firstValueFrom, forkJoin, map, of, tap, type Observable } from 'rxjs';
import { AddressFieldsComponent } from '../../components/address-fields/address-fields.component';
import { HeaderA1Component } from '../../components/header-a1/header-a1.component';
import {
  CloseButtonComponent,
  customerRecord,
  Dialogs,
  EnterLeadsOnDirective,
  Failures,
  filled,
  formOwner,
  LoadedComponent,
  needOwn,
  phoneNumber,
  postalCode,
  showGaps,
  wayBack,
} from '../../kit';
import { isCompany, namesIn } from '../../services/account-facts';
import { OwnAddresses } from './own-addresses.service';

interface Result {
  address: AddressModel | null;
}

/** Lets the customer add an address. Resolves to the saved one, or to undefined when they back out. */
export async function addAddress(dialogs: Dialogs, postalCode?: string): Promise<AddressModel | undefined> {
  const result = await dialogs.open<Result>(AddressFormPage, {
    name: 'Cadastrar novo endereço',
    inputs: { asModal: true, incomingPostalCode: postalCode },
  });
  return result?.address ?? undefined;
}

interface Opening {
  /** The address to change; none while a new one is written. */
  address?: AddressModel;
}

/** The attributes of an address that have a form field of the same name. */
const TEXTS = [
  'nickname',
  'postal_code',
  'street_address_1',
  'number',
  'street_address_2',
  'street_address_3',
  'city',
  'state',
  'phone',
] as const;

const BOOK = '/cdash/address-book';

const FAILURE = {
  header: 'Atenção',
  otherwise: 'Ops. Um erro aconteceu. Por favor tente novamente mais tarde',
};

const text = (...validators: ValidatorFn[]) => new FormControl('', { nonNullable: true, validators });

/** Adds an address to the customer's own, changes one or deletes one. */
@Component({
  selector: 'market-address-form',
  imports: [
    CloseButtonComponent,
    AddressFieldsComponent,
    EnterLeadsOnDirective,
    HeaderA1Component,
    IonButton,
    IonCheckbox,
    IonContent,
    IonHeader,
    IonInput,
    IonToolbar,
    LoadedComponent,
    ReactiveFormsModule,
    UiMaskDirective,
  ],
  templateUrl: './address-form.page.html',
})
export class AddressFormPage {
  private readonly store = inject(BrevaneDataStore);
  private readonly addresses = inject(OwnAddresses);
  private readonly numbers = inject(NumberToolsService);
  private readonly dialogs = inject(Dialogs);
  private readonly failures = inject(Failures);
  protected readonly goBack = wayBack(BOOK);

  /** The address to change; without it the form is for a new one. */
  readonly addressId = input<string>();
  readonly asModal = input(false);
  /** The postal code of a new address, if the customer has already typed it elsewhere. */
  readonly incomingPostalCode = input<string | null>();

  protected readonly form = new FormGroup({
    name: text(filled),
    nickname: text(filled),
    isDefault: new FormControl(true, { nonNullable: true }),
    place_code: text(),
    postal_code: text(filled, postalCode),
    street_address_1: text(filled),
    number: text(filled),
    street_address_2: text(),
    street_address_3: text(),
    city: text(filled),
    state: text(filled),
    phone: text(phoneNumber),
  });
  private readonly isFilled = toSignal(this.form.statusChanges.pipe(map((status) => status === 'VALID')));
  private readonly isSaving = signal(false);
  /** The record to save. Each try sends the same one, so that a new address is made only once. */
  private unsaved?: AddressModel;
  protected readonly canSave = computed(() => this.isFilled() && !this.isSaving());

  protected readonly customer = customerRecord();
  private readonly owner = formOwner(this.customer);
  protected readonly opening = rxResource({
    params: () => (this.owner() ? { id: this.addressId() } : undefined),
    stream: ({ params: { id } }) => this.open(this.customer.value(), id),
  });
  /** The customer's other addresses. The last address cannot be deleted. */
  protected readonly others = signal<AddressModel[]>([]);

  private open(user: UserModel, id?: string): Observable<Opening> {
    const found: Observable<AddressModel | undefined> = id
      ? forkJoin([
          this.store.findRecord(AddressModel, id),
          this.addresses.readDefaults(user),
          this.readOthers(user, id).pipe(catchError(() => of([]))),
        ]).pipe(
          map(([address]) => address),
          tap((address) => needOwn(address, user)),
        )
      : of(undefined);
    return found.pipe(
      tap((address) => this.fillIn(user, address)),
      map((address) => ({ address })),
    );
  }

  private readOthers(user: UserModel, id: string): Observable<AddressModel[]> {
    return this.addresses.others(user, id).pipe(tap((others) => this.others.set(others)));
  }

  private fillIn(user: UserModel, address?: AddressModel): void {
    this.unsaved = undefined;
    if (!address) return this.form.reset({ name: user.full_name, phone: user.phone ?? '' });
    this.form.reset({
      ...Object.fromEntries(TEXTS.map((name) => [name, address[name] ?? ''])),
      name: address.recipient,
      place_code: address.city && this.numbers.getNumbersFromString(address.postal_code ?? ''),
      isDefault: !user.default_shipping_address || user.default_shipping_address.id === address.id,
    });
    showGaps(this.form);
  }

  protected async save(): Promise<void> {
    if (!this.canSave()) return;
    this.isSaving.set(true);
    const user = this.customer.value();
    const { address: former } = this.opening.value()!;
    this.unsaved ??= this.store.createRecord(AddressModel, { id: former?.id });
    const address = Object.assign(this.unsaved, this.written(user));
    const wait = former ? 'Salvando endereço' : 'Cadastrando endereço';
    try {
      await this.dialogs.during(wait, () => this.addresses.save(user, address));
    } catch (failure) {
      // The form keeps its values, so that the customer can send them again.
      this.isSaving.set(false);
      // Another phone has deleted the address: reloading makes the page say so.
      if (former && whyFailed(failure).isInaccessible) return void this.opening.reload();
      return this.failures.tell(failure, FAILURE);
    }
    this.unsaved = undefined;
    if (this.asModal()) return this.closeWith(address);
    await this.dialogs.tell(`Endereço ${former ? 'salvo' : 'cadastrado'} com sucesso`, '', 'Ok');
    await this.goBack();
  }

  private written(user: UserModel) {
    const { name, isDefault, place_code: _, ...values } = this.form.getRawValue();
    return {
      ...values,
      ...this.recipient(user, name),
      postal_code: this.numbers.getNumbersFromString(values.postal_code),
      country: 'BR',
      // Never sent as false: an address stays the default until another one takes its place.
      is_default: isDefault || undefined,
      user,
    };
  }

  /** An address has the first and the last word of a person's name, but a company's name as a whole. */
  private recipient(user: UserModel, name: string) {
    // Staff find orders by the first name alone.
    if (isCompany(user)) return { first_name: name.trim(), last_name: '', company_name: name.trim() };
    const { first_name, last_name } = namesIn(name);
    return { first_name, last_name };
  }

  protected async delete(): Promise<void> {
    const user = this.customer.value();
    const { address } = this.opening.value()!;
    const others = this.others();
    const isDefault = this.addresses.isDefault(user, address!);
    let newDefault = isDefault ? others[0] : undefined;
    if (isDefault && others.length > 1) {
      newDefault = await this.askForNewDefault(others);
      if (!newDefault) return;
    } else if (!(await this.askDelete())) return;
    try {
      await this.dialogs.during('Excluindo Endereço', () =>
        this.addresses.delete(user, address!, newDefault),
      );
    } catch (failure) {
      if (newDefault && whyFailed(failure).isRefused && (await this.isGone(newDefault, user, address!)))
        await this.dialogs.tell(FAILURE.header, 'O endereço escolhido não está mais entre os seus');
      else await this.failures.tell(failure, FAILURE);
      return;
    }
    await this.goBack();
  }

  /** Whether the address that was to become the default has been deleted on another phone. */
  private async isGone(newDefault: AddressModel, user: UserModel, address: AddressModel): Promise<boolean> {
    const left = this.readOthers(user, address.id).pipe(catchError(() => of([newDefault])));
    return !(await firstValueFrom(left)).some(({ id }) => id === newDefault.id);
  }

  private askDelete(): Promise<boolean> {
    return this.dialogs.ask('Excluir endereço', 'Confirma a exclusão desse endereço?', {
      yes: 'Confirmar',
      no: 'Cancelar',
    });
  }

  private askForNewDefault(others: AddressModel[]): Promise<AddressModel | undefined> {
    return this.dialogs.decide(
      'Troca de Endereço',
      'Você está excluindo seu endereço principal, por favor escolha outro para ser seu novo endereço principal.',
      others.map((address) => ({ text: `${address.nickname} - ${address.label_line_one}`, value: address })),
    );
  }

  protected async closeWith(address: AddressModel | null): Promise<void> {
    await this.dialogs.close({ address } satisfies Result);
  }
}
