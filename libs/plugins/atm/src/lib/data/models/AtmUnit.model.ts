/*
 * Describes a kiosk: its row in the list, the sections of its form and its inputs. Every input is
 * made by one of six builders, each tied to a value of `DisplayGroups`, and `formSections` builds
 * the sections from the same enum, so an input can't name a section that is absent. Other code
 * should identify a kiosk by `pk`, which reads `totem_uuid` and not `id`.
 */
import { Validators } from '@angular/forms';
import {
  AbstractModel,
  Attribute,
  BelongsTo,
  date,
  listOf,
  sectionsOf,
  simOuNao,
  type EmailModel,
} from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import type { ResellerModel } from '@qov/plugins/provider';

/**
 * Each value is both the key that ties inputs to a section and the text handed to `sectionsOf`.
 * The sections follow the order of this enum, not that of the fields: Checkout comes second,
 * although its inputs are declared near the end of the class.
 */
enum DisplayGroups {
  general = 'Geral',
  checkout = 'Checkout',
  contact = 'Contato',
  print = 'Impressão',
  share = 'Compartilhamento',
  extra = 'Extra',
}

const general = inputs({ displayGroup: DisplayGroups.general });
const checkout = inputs({ displayGroup: DisplayGroups.checkout });
const contact = inputs({ displayGroup: DisplayGroups.contact });
const print = inputs({ displayGroup: DisplayGroups.print });
const share = inputs({ displayGroup: DisplayGroups.share });
const extra = inputs({ displayGroup: DisplayGroups.extra });

/** How kiosks print. */
export const PRINT_TYPES = { A4: 'A4', thermal: 'Térmico (80mm)', erp: 'ERP' };

/** A kiosk at which the internet provider's customers pay their bills, print them and subscribe. */
export class AtmUnitModel extends AbstractModel {
  static override readonly type = 'AtmUnit';
  static override readonly endpoint = 'atm/unit';
  /**
   * Must match the name of the relationship field below. `totem_reseller` is not listed here.
   */
  static override readonly include = 'share_email_template';
  static override readonly smartTableOptions = listOf({
    is_active: { title: 'Ativo', valuePrepareFunction: simOuNao },
    totem_uuid: 'Totem UUID',
    alias: 'Nome/Apelido',
    location: 'Localização',
  });
  /**
   * `Object.values` of a string enum gives its values in declaration order, from `Geral` to
   * `Extra`. A new member therefore gets its section without a change here.
   */
  static override readonly formSections = () => sectionsOf(...Object.values(DisplayGroups));

  @general.flag('Ativo', { value: true }) @Attribute() is_active?: boolean;
  @general.text('Totem UUID', { required: true }) @Attribute() totem_uuid!: string;

  @general.text('Nome/Apelido', { placeholder: 'Nome ou Apelido do Totem' })
  @Attribute()
  alias?: string | null;

  /** The record that is created for somebody who subscribes at the kiosk. */
  @general.choice('Config', { none: 'None', lead: 'Lead', prospect: 'Prospect' }, { value: 'prospect' })
  @Attribute()
  subscription?: 'none' | 'lead' | 'prospect';

  /**
   * Despite its name, this switch is in the general section. The `print` builder serves only the
   * inputs that lay out the paper.
   */
  @general.flag('Impressão', { value: true }) @Attribute() print?: boolean;
  @general.flag('Pagamento por PIX', { value: true }) @Attribute() payment_pix?: boolean;
  @general.flag('Pagamento por TEF', { value: true }) @Attribute() payment_tef?: boolean;

  @contact.text('Localidade', { placeholder: 'Onde o Totem está' }) @Attribute() location?: string | null;
  @contact.text('Nome do responsável pelo Totem') @Attribute() contact_name?: string | null;
  @contact.text('Telefone do responsável pelo Totem') @Attribute() contact_phone?: string | null;
  @contact.text('E-mail do responsável pelo Totem') @Attribute() contact_email?: string | null;

  @print.text('Logo URL para A4 (width=30mm x height=15mm, full url)')
  @Attribute()
  print_logo_url?: string | null;

  @print.text('Logo URL para Térmica (width=30mm x height=10mm, full url)')
  @Attribute()
  print_logo_thermal_url?: string | null;

  /**
   * The field's type is taken from the keys of `PRINT_TYPES`, here `'A4' | 'thermal' | 'erp'`, so
   * the choices and the type change together. Removing a key also affects how old entries of
   * `AtmPrintModel` are listed: they would show `--`.
   */
  @print.choice('Tamanho/Tipo da impressão', PRINT_TYPES, { required: true })
  @Attribute()
  print_paper_size!: keyof typeof PRINT_TYPES;

  @print.code('Cabeçalho da Impressão (Apenas A4)') @Attribute() print_header?: string | null;
  @print.code('Mensagem extra na Impressão (Apenas A4)') @Attribute() print_message?: string | null;

  @print.text('Imagem ser impressa no lugar da mensagem', { placeholder: 'Ira substituir a mensagem' })
  @Attribute()
  print_message_img_url?: string | null;

  @share.flag('Enviar por SMS', { value: true }) @Attribute() share_sms?: boolean;

  /** Placed before the bill's barcode, which takes up the rest of the message. */
  @share.text('Texto para o SMS', {
    placeholder: 'Use esse código de barras para pagar sua fatura:',
    validators: [Validators.maxLength(59)],
  })
  @Attribute()
  share_sms_text?: string | null;

  @share.flag('Enviar por E-Mail', { value: true }) @Attribute() share_email?: boolean;

  @share.relationship('Template de E-mail', 'Email')
  @BelongsTo()
  share_email_template?: EmailModel | null;

  /**
   * Declared late, but shown in the second section, because the builder decides the place.
   */
  @checkout.relationship('Revendedor', 'Reseller') @BelongsTo() totem_reseller?: ResellerModel | null;

  /** Shown to people whose address the provider does not serve. */
  @checkout.text('Modal sem cobertura - titulo') @Attribute() invalid_address_header?: string | null;
  @checkout.text('Modal sem cobertura - texto') @Attribute() invalid_address_text?: string | null;

  @extra.code('Extra Data') @Attribute() extra_data?: string | null;

  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;
  /**
   * Has no input, so the form doesn't offer it; the reseller is chosen through `totem_reseller`.
   */
  @Attribute() totem_reseller_taxvat?: string | null;

  /**
   * Addresses are built from this key. A kiosk with the id `7` and the UUID `loja/7` is found
   * under `atm/unit/loja%2F7`, so editing `totem_uuid` also changes the key at once.
   */
  override get pk(): string {
    return this.totem_uuid;
  }
  /**
   * Needed although it does nothing: with a getter alone, assigning `pk` in strict mode would
   * throw a TypeError. Here the value is dropped.
   */
  override set pk(_key: unknown) {
    // The key can't be set: it is always `totem_uuid`.
  }
}
