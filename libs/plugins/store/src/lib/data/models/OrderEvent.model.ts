import { AbstractModel, Attribute } from '@qov/core/data';

/** An entry of an order's history. No screen shows it. */
export class OrderEventModel extends AbstractModel {
  static override readonly type: string = 'OrderEvent';

  @Attribute() override id!: string;
}
