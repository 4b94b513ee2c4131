/*
 * Holds the hand-over details of one order as plain attributes, without table or form settings;
 * unlike a stop of a delivery run, it has no status or photos.
 */
import { AbstractModel, Attribute, BelongsTo, date } from '@qov/core/data';
import type { UserModel } from '@qov/core/users';
import type { OrderModel } from './Order.model';

/** The proof that an order was handed over at the counter. */
export class PickupModel extends AbstractModel {
  static override readonly type: string = 'Pickup';
  static override readonly endpoint: string = 'store/pickup';

  @Attribute() override id!: string;
  @BelongsTo() user?: UserModel | null;
  @BelongsTo() order?: OrderModel | null;
  /**
   * Plain text, unlike `created` and `updated`, which go through `date`.
   */
  @Attribute() pickup_time?: string | null;
  @Attribute() recipient_taxvat?: string | null;
  @Attribute() notes?: string | null;
  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;
}
