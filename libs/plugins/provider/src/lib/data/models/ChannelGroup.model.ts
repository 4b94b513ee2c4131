import { ChannelLabelModel } from './ChannelLabel.model';

/** Channels that are sold together. */
export class ChannelGroupModel extends ChannelLabelModel {
  static override readonly type = 'ChannelGroup';
  static override readonly endpoint = 'provider/channel-group';
}
