/*
 * Records a purchase of phone credit, read-only in this app. It has no field for the amount or the
 * company: `valor_disponivel` leads to the amount and area code, and its `operadora` to the
 * company.
 */
import { AbstractModel, Attribute, BelongsTo } from '@qov/core/data';
import type { UserModel } from '@qov/core/users';
import type { PaymentMethodModel } from '@qov/plugins/store';
import type { ValorDisponivelModel } from './ValorDisponivel.model';

/** Credit that was bought for a phone. */
export class RecargaModel extends AbstractModel {
  static override readonly type = 'Recarga';
  static override readonly endpoint = 'mobile/recarga';
  static override readonly isReadOnly = true;

  @Attribute() override id!: string;
  /**
   * May be undefined or null, so check it before following it to the amount.
   */
  @BelongsTo() valor_disponivel?: ValorDisponivelModel | null;
  @Attribute() telefone?: string;
  @Attribute() situacao?: string;
  @Attribute() message?: string;
  @Attribute() cc_hash?: string;
  @Attribute() recaptcha?: string;
  /** The user who sold it. */
  @BelongsTo() reseller?: UserModel | null;
  @BelongsTo() payment_method?: PaymentMethodModel | null;
}
