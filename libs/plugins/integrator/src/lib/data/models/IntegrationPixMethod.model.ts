/*
 * Pairs an identifier on a bill with a payment method, both required, for one ERP integration.
 * `ERPIntegrationModel` shows these records as rows in its payment section. The two models refer
 * to each other, and `import type` keeps that from becoming an import cycle at run time.
 */
import { AbstractModel, Attribute, BelongsTo, listOf } from '@qov/core/data';
import { ExtraOptions, inputs } from '@qov/core/decorator';
import type { PaymentMethodModel } from '@qov/plugins/store';
import type { ERPIntegrationModel } from './ERPIntegraton.model';

const entry = inputs();

/** Which payment method an identifier on the bills of an ERP stands for. */
export class IntegrationPixMethodModel extends AbstractModel {
  static override readonly type = 'IntegrationPixMethod';
  static override readonly endpoint = 'integrator/integration_pix';
  static override readonly include = 'payment_method,integration';
  static override readonly smartTableOptions = listOf({
    identifier: 'Identificador',
    payment_method: 'Método de Pagamento',
  });

  @Attribute() override id!: string;

  @entry.text('Identificador no Boleto', { required: true }) @Attribute() identifier!: string;

  /**
   * Hidden, so staff don't pick the integration on this form.
   */
  @ExtraOptions({ type: 'hidden' }) @BelongsTo() integration?: ERPIntegrationModel | null;

  @entry.lookup('Metodo de Pagamento', 'PaymentMethod', { required: true })
  @BelongsTo()
  payment_method?: PaymentMethodModel | null;
}
