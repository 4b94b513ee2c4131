import { AbstractModel, Attribute, listOf } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';

const label = inputs();

/** A name under which channels are grouped: a `ChannelGroup` or a `ChannelType`. */
export abstract class ChannelLabelModel extends AbstractModel {
  static override readonly smartTableOptions = listOf({ id: 'Id', name: 'Name' });

  @Attribute() override id!: string;
  @label.text('Name', { required: true }) @Attribute() name!: string;

  override toString(): string {
    return this.textFrom(this.name);
  }
}
