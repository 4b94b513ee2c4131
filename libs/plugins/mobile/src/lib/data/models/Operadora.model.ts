/*
 * Describes a phone company as a read-only record, which `ValorDisponivelModel` points to from
 * each amount on sale.
 */
import { AbstractModel, Attribute } from '@qov/core/data';

/** A phone company whose credit is sold. */
export class OperadoraModel extends AbstractModel {
  static override readonly type = 'Operadora';
  static override readonly endpoint = 'mobile/operadora';
  static override readonly isReadOnly = true;

  @Attribute() override id!: string;
  @Attribute() nome!: string;
  @Attribute() codigo?: string;
  @Attribute() is_active?: boolean;
  /**
   * Typed as unknown, so code must narrow it before sorting or comparing by it.
   */
  @Attribute() position?: unknown;
  @Attribute() default?: boolean;
}
