/*
 * Holds the packing record of an order, with its box lines and one total for each of the three box
 * kinds. It declares no form inputs and no list columns, only attributes and relations.
 */
import { AbstractModel, Attribute, BelongsTo, date, HasMany } from '@qov/core/data';
import type { UserModel } from '@qov/core/users';
import type { BoxLineModel } from './BoxLine.model';
import type { OrderModel } from './Order.model';

/** The packing of one order. The server counts the boxes of each kind. */
export class BoxModel extends AbstractModel {
  static override readonly type: string = 'Box';
  static override readonly endpoint: string = 'store/box';

  @Attribute() override id!: string;
  @BelongsTo() user?: UserModel | null;
  @BelongsTo() order?: OrderModel | null;
  @HasMany() lines?: BoxLineModel[];
  @Attribute() code?: string | null;
  @Attribute() total_regular?: number;
  /**
   * Includes boxes for goods that are merely chilled, as `BoxKind` has no separate kind for them.
   */
  @Attribute() total_frozen?: number;
  @Attribute() total_fragile?: number;
  /**
   * A plain attribute beside the `order` relation; nothing in this class keeps the two in step.
   */
  @Attribute() order_id?: string;
  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;
}
