import {
  AbstractModel,
  Attribute,
  BelongsTo,
  date,
  HasMany,
  sectionsOf,
  type DisplayColumn,
  type DisplayGroup,
  type SmartTableOptions,
} from '@qov/core/data';
import { COUNT_MASK, ExtraOptions, MONEY_MASK, type FieldOptions } from '@qov/core/decorator';
import type { MediaModel } from '@qov/core/media';
import type { WarehouseModel } from './Warehouse.model';

const GENERAL = 'Métodos de Pagamento';
const NOTES = 'Observações';
const text: FieldOptions = { type: 'text', displayGroup: GENERAL };

/** The form of a kind of payment method: the fields of all methods around those of its own. */
export const paymentSections = (own: DisplayGroup): DisplayColumn[] =>
  sectionsOf({ name: GENERAL, title: `${GENERAL} - Geral` }, own, NOTES);

/**
 * A way to pay, and the base class of the kinds that the server knows. A record may hold a gateway's credentials, so
 * the app must not log it or store it on the phone.
 */
export class PaymentMethodModel extends AbstractModel {
  static override readonly type: string = 'PaymentMethod';
  static override readonly endpoint: string = 'store/payment';
  static override readonly smartTableOptions: SmartTableOptions | null = {
    columns: {
      gateway: { title: 'Gateway', type: 'text' },
      display_name: { title: 'Nome', type: 'text' },
    },
  };

  @Attribute() override id!: string;
  @Attribute() model_type?: string;

  @ExtraOptions({ type: 'switch', label: 'Ativo', value: false, displayGroup: GENERAL })
  @Attribute()
  enabled!: boolean;

  @ExtraOptions({ ...text, label: 'Gateway', required: true })
  @Attribute()
  gateway!: string;

  @ExtraOptions({ ...text, label: 'Nome', required: true })
  @Attribute()
  display_name!: string;

  @ExtraOptions({ ...text, label: 'Valor minimo do pedido', mask: MONEY_MASK, required: true })
  @Attribute()
  minimum_order_price?: number | string | null;

  @ExtraOptions({ ...text, label: 'Valor máximo do pedido', mask: MONEY_MASK })
  @Attribute()
  maximum_order_price?: number | string | null;

  @ExtraOptions({ ...text, label: 'Mínimo de items no carrinho', mask: COUNT_MASK, required: true })
  @Attribute()
  minimum_items_quantity?: number | string | null;

  @ExtraOptions({ ...text, label: 'Máximo de items no carrinho', mask: COUNT_MASK })
  @Attribute()
  maximum_items_quantity?: number | string | null;

  @ExtraOptions({
    type: 'selectImage',
    formType: 'group',
    label: 'Icone da Método de Pagamento',
    model: 'Media',
    displayGroup: GENERAL,
  })
  @BelongsTo()
  icon?: MediaModel | null;

  @ExtraOptions({
    type: 'select',
    label: 'Tipo',
    options: [
      { id: 'offline', name: 'Offline' },
      { id: 'card', name: 'Cartão de Credito' },
      { id: 'ticket', name: 'Boleto' },
      { id: 'wire', name: 'Transferência' },
    ],
    required: true,
    displayGroup: GENERAL,
  })
  @Attribute()
  payment_type!: 'offline' | 'card' | 'ticket' | 'wire';

  @ExtraOptions({
    type: 'select',
    label: 'Disponivel para:',
    options: [
      { id: 'delivery', name: 'Entrega' },
      { id: 'pickup', name: 'Retirada' },
      { id: 'delivery_and_pickup', name: 'Entrega e Retirada' },
    ],
    required: true,
    displayGroup: GENERAL,
  })
  @Attribute()
  shipping_methods_allowed!: 'delivery' | 'pickup' | 'delivery_and_pickup';

  @ExtraOptions({
    type: 'relationship_checkbox',
    formType: 'array',
    label: 'Unidades',
    model: 'Warehouse',
    displayGroup: GENERAL,
  })
  @HasMany()
  warehouse?: WarehouseModel[];

  @ExtraOptions({ type: 'codeEditor', label: 'Notes', element_class: 'small', displayGroup: NOTES })
  @Attribute()
  notes?: string | null;

  /** For payment at the door or counter: the text and the choices that the customer sees. */
  @Attribute() note?: string | null;
  @Attribute() extra_options?: string | null;
  @Attribute() offline_payment_type?: 'cash' | 'card' | 'wire';

  @Attribute() extra_data?: Record<string, unknown> | null;
  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;

  override toString(): string {
    return this.textFrom(`(${this.id})`, this.display_name && `- ${this.display_name}`);
  }
}
