/*
 * Gives the base payment method a form group for offline payment. `paymentSections` puts the group
 * between the general fields and the notes, and the fields join it by name, so both must keep
 * using `OFFLINE`.
 */
import { Attribute } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import { PaymentMethodModel, paymentSections } from './PaymentMethod.model';

const OFFLINE = 'métodos Offline';
const offline = inputs({ displayGroup: OFFLINE });

/** Payment at the door or counter. */
export class PaymentOfflineModel extends PaymentMethodModel {
  static override readonly type: string = 'PaymentOffline';
  static override readonly include: string | null = 'icon,warehouse';
  static override readonly formSections = () =>
    paymentSections({ name: OFFLINE, title: 'Pagamento Offline' });

  @offline.choice(
    'Tipo Offline',
    { cash: 'Dinheiro', card: 'Cartão de Credito', wire: 'Transferência' },
    { required: true },
  )
  @Attribute()
  override offline_payment_type!: 'cash' | 'card' | 'wire';

  /** Choices such as card brands, with commas between them. */
  @offline.text('Opções Extra', { nullable: true }) @Attribute() override extra_options?: string | null;

  /**
   * Not the inherited `notes`, which stays in the form's last section.
   */
  @offline.code('Observações', { element_class: 'small', nullable: true })
  @Attribute()
  override note?: string | null;
}
