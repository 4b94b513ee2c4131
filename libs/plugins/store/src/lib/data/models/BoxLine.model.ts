import { AbstractModel, Attribute, BelongsTo, date } from '@qov/core/data';
import type { BoxModel } from './Box.model';

/** `frozen` boxes hold all that must stay cold, also what is only chilled. */
export type BoxKind = 'regular' | 'frozen' | 'fragile';

/** One physical box of an order. */
export class BoxLineModel extends AbstractModel {
  static override readonly type: string = 'BoxLine';
  static override readonly endpoint: string = 'store/box-line';

  @Attribute() override id!: string;
  @BelongsTo() box_list?: BoxModel | null;
  @Attribute() type!: BoxKind;
  @Attribute() code?: string | null;
  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;
}
