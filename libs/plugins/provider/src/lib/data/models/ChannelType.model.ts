import { ChannelLabelModel } from './ChannelLabel.model';

/** What a channel mostly shows. */
export class ChannelTypeModel extends ChannelLabelModel {
  static override readonly type = 'ChannelType';
  static override readonly endpoint = 'provider/channel-type';
}
