import { AbstractModel, Attribute, BelongsTo, date, listOf } from '@qov/core/data';
import { ExtraOptions, inputs } from '@qov/core/decorator';
import type { CityModel } from './City.model';

const range = inputs({ wrapper_class: 'col-6', required: true });

/** A range of postal codes in a city that the internet provider serves. */
export class PostalCodeRangeModel extends AbstractModel {
  static override readonly type = 'PostalCodeRange';
  static override readonly endpoint = 'provider/postal-code-range';
  static override readonly smartTableOptions = listOf({ start: 'start', end: 'end' });

  @Attribute() override id!: string;

  @range.text('Start', { placeholder: 'Enter where the Postal Code range begins' })
  @Attribute()
  start!: string;

  @range.text('End', { placeholder: 'Enter where the Postal Code range ends' }) @Attribute() end!: string;

  @ExtraOptions({ type: 'hidden' }) @BelongsTo() city?: CityModel | null;
  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;

  override toString(): string {
    return this.textFrom(this.start, this.end && `- ${this.end}`);
  }
}
