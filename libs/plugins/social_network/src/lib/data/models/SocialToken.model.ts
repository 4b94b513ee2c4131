import { Attribute, BelongsTo, date } from '@qov/core/data';
import { ShippingMethodModel } from '@qov/plugins/store';
import type { SocialAccountModel } from './SocialAccount.model';

/** The shop's access to a social network. The server gives it the fields of a shipping method, too. */
export class SocialTokenModel extends ShippingMethodModel {
  static override readonly type: string = 'SocialToken';
  static override readonly endpoint: string = 'social-network/social-token';

  @Attribute() override id!: string;
  @Attribute() social_network?: string;
  @Attribute(date) last_login?: Date | null;
  @Attribute() extra_data?: Record<string, unknown>;
  @BelongsTo() social_account?: SocialAccountModel | null;
}
