import {
  AbstractModel,
  Attribute,
  BelongsTo,
  date,
  HasMany,
  listOf,
  sectionsOf,
  type DisplayColumn,
  type DisplayGroup,
} from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import type { MediaModel } from '@qov/core/media';
import type { WarehouseModel } from './Warehouse.model';

const GENERAL = 'Métodos de Pagamento';
const NOTES = 'Observações';
const general = inputs({ displayGroup: GENERAL });
const { code } = inputs({ displayGroup: NOTES });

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
  static override readonly smartTableOptions = listOf({ gateway: 'Gateway', display_name: 'Nome' });

  @Attribute() override id!: string;
  @Attribute() model_type?: string;

  @general.flag('Ativo', { value: false }) @Attribute() enabled!: boolean;
  @general.text('Gateway', { required: true }) @Attribute() gateway!: string;
  @general.text('Nome', { required: true }) @Attribute() display_name!: string;

  @general.money('Valor minimo do pedido', { required: true })
  @Attribute()
  minimum_order_price?: number | string | null;

  @general.money('Valor máximo do pedido') @Attribute() maximum_order_price?: number | string | null;

  @general.count('Mínimo de items no carrinho', { required: true })
  @Attribute()
  minimum_items_quantity?: number | string | null;

  @general.count('Máximo de items no carrinho') @Attribute() maximum_items_quantity?: number | string | null;
  @general.image('Icone da Método de Pagamento', 'Media') @BelongsTo() icon?: MediaModel | null;

  @general.choice(
    'Tipo',
    { offline: 'Offline', card: 'Cartão de Credito', ticket: 'Boleto', wire: 'Transferência' },
    { required: true },
  )
  @Attribute()
  payment_type!: 'offline' | 'card' | 'ticket' | 'wire';

  @general.choice(
    'Disponivel para:',
    { delivery: 'Entrega', pickup: 'Retirada', delivery_and_pickup: 'Entrega e Retirada' },
    { required: true },
  )
  @Attribute()
  shipping_methods_allowed!: 'delivery' | 'pickup' | 'delivery_and_pickup';

  @general.ticks('Unidades', 'Warehouse') @HasMany() warehouse?: WarehouseModel[];
  @code('Notes', { element_class: 'small' }) @Attribute() notes?: string | null;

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
