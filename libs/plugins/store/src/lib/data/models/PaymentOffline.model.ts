import { Attribute } from '@qov/core/data';
import { ExtraOptions } from '@qov/core/decorator';
import { PaymentMethodModel, paymentSections } from './PaymentMethod.model';

const OFFLINE = 'métodos Offline';

/** Payment at the door or counter. */
export class PaymentOfflineModel extends PaymentMethodModel {
  static override readonly type: string = 'PaymentOffline';
  static override readonly include: string | null = 'icon,warehouse';
  static override readonly formSections = () =>
    paymentSections({ name: OFFLINE, title: 'Pagamento Offline' });

  @ExtraOptions({
    type: 'select',
    label: 'Tipo Offline',
    options: [
      { id: 'cash', name: 'Dinheiro' },
      { id: 'card', name: 'Cartão de Credito' },
      { id: 'wire', name: 'Transferência' },
    ],
    required: true,
    displayGroup: OFFLINE,
  })
  @Attribute()
  override offline_payment_type!: 'cash' | 'card' | 'wire';

  /** Choices such as card brands, with commas between them. */
  @ExtraOptions({ type: 'text', label: 'Opções Extra', nullable: true, displayGroup: OFFLINE })
  @Attribute()
  override extra_options?: string | null;

  @ExtraOptions({
    type: 'codeEditor',
    label: 'Observações',
    element_class: 'small',
    nullable: true,
    displayGroup: OFFLINE,
  })
  @Attribute()
  override note?: string | null;
}
