/*
 * Adds the gateway's fields to the general payment method and gives them a section of their own.
 * One constant names that section for both the fields and the form, so the two can't drift apart.
 */
import { Attribute } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import { PaymentMethodModel, paymentSections } from '@qov/plugins/store';

const EREDE = 'Métodos E-Rede';
const erede = inputs({ displayGroup: EREDE });

/** Payment through the card gateway, with the merchant's credentials. The server sends those only to superusers. */
export class PaymentEredeModel extends PaymentMethodModel {
  static override readonly type: string = 'PaymentErede';
  static override readonly include: string | null = 'icon,warehouse';
  static override readonly formSections = () => paymentSections({ name: EREDE, title: 'Pagamento Erede' });

  @erede.secret('Token', { placeholder: 'Token' }) @Attribute() token?: string | null;
  @erede.text('PV', { placeholder: 'PV' }) @Attribute() pv?: string | null;

  /**
   * The record holds the key, such as sandbox; the form shows its label.
   */
  @erede.choice('Ambiente', { production: 'Produção', sandbox: 'Sandbox' }, { required: true })
  @Attribute()
  environment?: 'production' | 'sandbox';

  /**
   * The switch starts off, as the label says the option is contracted separately.
   */
  @erede.flag('Ativar Zero Dollar? (opção contratada a parte, consultar Rede)', { value: false })
  @Attribute()
  zd_enabled?: boolean;
}
