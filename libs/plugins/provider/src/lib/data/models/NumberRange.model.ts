import { Attribute, BelongsTo, listOf } from '@qov/core/data';
import { ExtraOptions, inputs } from '@qov/core/decorator';
import { KeylessModel } from './Keyless.model';
import type { StreetModel } from './Street.model';

const range = inputs();

/** House numbers of a street that the internet provider serves. */
export class NumberRangeModel extends KeylessModel {
  static override readonly type = 'NumberRange';
  static override readonly endpoint = 'provider/number-range';
  static override readonly smartTableOptions = listOf({ start: 'Start', end: 'End' });

  @range.count('Start', { inputType: 'number', placeholder: 'Start of the Range' })
  @Attribute()
  start?: string | null;

  @range.count('End', { inputType: 'number', placeholder: 'End of the Range' })
  @Attribute()
  end?: string | null;

  @ExtraOptions({ type: 'hidden' }) @BelongsTo() street?: StreetModel | null;

  override toString(): string {
    return `Start:${this.start ?? ''} End:${this.end ?? ''}`;
  }
}
