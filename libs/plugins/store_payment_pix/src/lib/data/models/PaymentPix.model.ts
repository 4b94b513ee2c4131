import { BelongsTo } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import { PaymentMethodModel, paymentSections } from '@qov/plugins/store';
import type { IntegrationPixModel } from './IntegrationPix.model';

const PIX = 'Método Pix';
const { relationship } = inputs({ displayGroup: PIX });

/** Payment by PIX through one of the store's receiving accounts. */
export class PaymentPixModel extends PaymentMethodModel {
  static override readonly type: string = 'PaymentPix';
  static override readonly include: string | null = 'icon,warehouse,pix_integration';
  static override readonly formSections = () => paymentSections({ name: PIX, title: 'Pagamento Pix' });

  // A nested record of the base class: the server takes that type for an account of any bank.
  @relationship('Integração PIX', 'IntegrationPix', { backendResourceName: 'IntegrationPix' })
  @BelongsTo()
  pix_integration?: IntegrationPixModel | null;
}
