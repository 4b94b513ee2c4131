import { AbstractModel, Attribute } from '@qov/core/data';

/**
 * The steps that the staff's screens know, in the order in which an order goes through them. The last one is
 * `pending_shipment` for a delivery and `awaiting_pickup` for a pickup.
 */
export type OrderStepSlug =
  | 'pending_fulfillment'
  | 'processing_fulfillment'
  | 'finished_fulfillment'
  | 'packing_fulfillment'
  | 'fulfillment_completed'
  | 'pending_shipment'
  | 'awaiting_pickup';

/** A step between the placing of an order and its hand-over, found by its slug. */
export class OrderStepModel extends AbstractModel {
  static override readonly type: string = 'OrderStep';
  static override readonly endpoint: string = 'store/order-step';

  @Attribute() override id!: string;
  @Attribute() slug!: OrderStepSlug;
  @Attribute() label!: string;
  @Attribute() is_default?: boolean;
  @Attribute() is_system?: boolean;
  @Attribute() visible_on_front?: boolean;
  @Attribute() parent_status?: string;

  override toString(): string {
    return this.textFrom(this.label, super.toString());
  }
}
