import { AbstractModel, Attribute, escapeHtml, HasMany, listOf } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import type { ProductModel } from '@qov/plugins/store';
import type { ChannelGroupModel } from './ChannelGroup.model';
import type { ChannelTypeModel } from './ChannelType.model';
import { linkedText } from './linked-text';

const channel = inputs();

const logoCell = (address: unknown) =>
  address ? `<img src="${escapeHtml(address)}" height="50" alt="logo">` : '';

/** A TV channel of the internet provider's line-up. */
export class ChannelModel extends AbstractModel {
  static override readonly type = 'Channel';
  static override readonly endpoint = 'provider/channel';
  static override readonly include = 'products,types,groups';
  static override readonly smartTableOptions = listOf({
    logo: { title: 'Logo', type: 'html', filter: false, valuePrepareFunction: logoCell },
    name: 'Name',
    number: 'Number',
    groups: { title: 'Groups', filter: 'groups__name', valuePrepareFunction: linkedText },
    types: { title: 'Types', filter: 'types__name', valuePrepareFunction: linkedText },
  });

  @Attribute() override id!: string;
  @channel.text('Name', { required: true }) @Attribute() name!: string;
  @channel.text('Logo') @Attribute() logo?: string | null;
  @channel.count('Channel Number', { inputType: 'number', required: true }) @Attribute() number!: number;
  @channel.position('Position') @Attribute() position?: number | null;
  @channel.flag('Is HD') @Attribute() is_hd?: boolean;
  @channel.flag('Is Audio') @Attribute() is_audio?: boolean;
  @channel.ticks('Products', 'Product') @HasMany() products?: ProductModel[];
  @channel.ticks('Channel Types', 'ChannelType') @HasMany() types?: ChannelTypeModel[];
  @channel.ticks('Channel Groups', 'ChannelGroup') @HasMany() groups?: ChannelGroupModel[];
}
