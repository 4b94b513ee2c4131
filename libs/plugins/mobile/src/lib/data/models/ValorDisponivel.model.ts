import { AbstractModel, Attribute, BelongsTo } from '@qov/core/data';
import type { OperadoraModel } from './Operadora.model';

/** An amount of credit that a phone company sells in an area code. */
export class ValorDisponivelModel extends AbstractModel {
  static override readonly type = 'ValorDisponivel';
  static override readonly endpoint = 'mobile/valor_disponivel';
  static override readonly isReadOnly = true;

  @Attribute() override id!: string;
  @Attribute() valor!: number;
  @Attribute() ddd?: string;
  @BelongsTo() operadora?: OperadoraModel | null;
  @Attribute() tipo?: string;
}
