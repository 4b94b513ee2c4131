import { AbstractModel, Attribute, BelongsTo, date, HasMany } from '@qov/core/data';
import type { UserModel } from '@qov/core/users';
import type { DeliveryLineModel } from './DeliveryLine.model';

export type DeliveryStatus = 'draft' | 'assigned' | 'in_progress' | 'complete';

/** One driver's delivery run, with its stops as lines. */
export class DeliveryModel extends AbstractModel {
  static override readonly type: string = 'Delivery';
  static override readonly endpoint: string = 'store/delivery';

  @Attribute() override id!: string;
  @BelongsTo() user?: UserModel | null;
  @HasMany(undefined, undefined, { keptByServer: true }) lines?: DeliveryLineModel[];
  @Attribute() status!: DeliveryStatus;
  /** Index, from 0, of the stop being delivered. */
  @Attribute() position_index!: number;
  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;
}
