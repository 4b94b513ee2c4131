import { ChannelLabelModel } from './ChannelLabel.model';

/** The main kind of programme of a channel. */
export class ChannelTypeModel extends ChannelLabelModel {
  static override readonly type = 'ChannelType';
  static override readonly endpoint = 'provider/channel-type';
}
