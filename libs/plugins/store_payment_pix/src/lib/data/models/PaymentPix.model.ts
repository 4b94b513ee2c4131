import { BelongsTo } from '@qov/core/data';
import { ExtraOptions } from '@qov/core/decorator';
import { PaymentMethodModel, paymentSections } from '@qov/plugins/store';
import type { IntegrationPixModel } from './IntegrationPix.model';

const PIX = 'Método Pix';

/** Payment by PIX through one of the store's receiving accounts. */
export class PaymentPixModel extends PaymentMethodModel {
  static override readonly type: string = 'PaymentPix';
  static override readonly include: string | null = 'icon,warehouse,pix_integration';
  static override readonly formSections = () => paymentSections({ name: PIX, title: 'Pagamento Pix' });

  @ExtraOptions({
    type: 'ngSelect',
    // A nested record of the base class: the server takes that type for an account of any bank.
    formType: 'group',
    label: 'Integração PIX',
    model: 'IntegrationPix',
    backendResourceName: 'IntegrationPix',
    displayGroup: PIX,
  })
  @BelongsTo()
  pix_integration?: IntegrationPixModel | null;
}
