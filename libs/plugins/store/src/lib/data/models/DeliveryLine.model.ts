import { AbstractModel, Attribute, BelongsTo, date, HasMany } from '@qov/core/data';
import type { MediaModel } from '@qov/core/media';
import type { DeliveryModel, DeliveryStatus } from './Delivery.model';
import type { OrderModel } from './Order.model';

/** A stop of a driver's run: one order, and the proof that it was handed over. */
export class DeliveryLineModel extends AbstractModel {
  static override readonly type: string = 'DeliveryLine';
  static override readonly endpoint: string = 'store/delivery-line';
  static override readonly include: string | null = 'images';

  @Attribute() override id!: string;
  @Attribute() notes?: string | null;
  @Attribute() status!: DeliveryStatus | 'problem';
  @Attribute() extra_data?: Record<string, unknown> | null;
  /** Place in the route, from 0; none while the run is being put together. */
  @Attribute() position?: number | null;
  @BelongsTo() order?: OrderModel | null;
  @BelongsTo() delivery_list?: DeliveryModel | null;
  @Attribute() delivery_time?: string | null;
  @HasMany() images?: MediaModel[];
  @Attribute() recipient_taxvat?: string | null;
  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;
  /** New photos: JPEG in base64, without a data-URL prefix. */
  @Attribute() files?: string[];
  /** Asks the server to end the stop without saving its run, for a run that cannot be saved because of this stop. */
  @Attribute() skip_delivery_save?: boolean;
}
