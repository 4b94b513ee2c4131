import { Attribute, BelongsTo, HasMany, listOf } from '@qov/core/data';
import { ExtraOptions, inputs } from '@qov/core/decorator';
import type { CityModel } from './City.model';
import { KeylessModel } from './Keyless.model';
import { NumberRangeModel } from './NumberRange.model';

const street = inputs();

/** A street of a city, as far as the internet provider serves it. */
export class StreetModel extends KeylessModel {
  static override readonly type = 'Street';
  static override readonly endpoint = 'provider/street';
  static override readonly smartTableOptions = listOf({ name: 'Name', short_name: 'Short Name' });

  @street.text('Name', { placeholder: 'Street Name', required: true }) @Attribute() name!: string;

  @street.text('Short Name', {
    placeholder: 'Street Short Name',
    wrapper_class: 'col-12',
    required: true,
  })
  @Attribute()
  short_name!: string;

  @street.rows('numbers', NumberRangeModel) @HasMany(() => NumberRangeModel) numbers?: NumberRangeModel[];

  @ExtraOptions({ type: 'hidden' }) @BelongsTo() city?: CityModel | null;

  override toString(): string {
    return this.textFrom(this.name);
  }
}
