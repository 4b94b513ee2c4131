import { Attribute } from '@qov/core/data';
import { ExtraOptions } from '@qov/core/decorator';
import { PaymentMethodModel, paymentSections } from '@qov/plugins/store';

const EREDE = 'Métodos E-Rede';

/** Payment through the card gateway, with the merchant's credentials. The server sends those only to superusers. */
export class PaymentEredeModel extends PaymentMethodModel {
  static override readonly type: string = 'PaymentErede';
  static override readonly include: string | null = 'icon,warehouse';
  static override readonly formSections = () => paymentSections({ name: EREDE, title: 'Pagamento Erede' });

  @ExtraOptions({
    type: 'text',
    inputType: 'password',
    label: 'Token',
    placeholder: 'Token',
    displayGroup: EREDE,
  })
  @Attribute()
  token?: string | null;

  @ExtraOptions({ type: 'text', label: 'PV', placeholder: 'PV', displayGroup: EREDE })
  @Attribute()
  pv?: string | null;

  @ExtraOptions({
    type: 'select',
    label: 'Ambiente',
    options: [
      { id: 'production', name: 'Produção' },
      { id: 'sandbox', name: 'Sandbox' },
    ],
    required: true,
    displayGroup: EREDE,
  })
  @Attribute()
  environment?: 'production' | 'sandbox';

  @ExtraOptions({
    type: 'switch',
    label: 'Ativar Zero Dollar? (opção contratada a parte, consultar Rede)',
    value: false,
    displayGroup: EREDE,
  })
  @Attribute()
  zd_enabled?: boolean;
}
