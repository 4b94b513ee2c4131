import { AbstractModel, Attribute, date } from '@qov/core/data';

/** The result of a sign-in with a social network: the user and their token. */
export class SocialAuthModel extends AbstractModel {
  static override readonly type: string = 'SocialAccount';
  static override readonly endpoint: string = 'social-network/social-account';

  @Attribute() user_id?: string;
  @Attribute() token?: string;
  @Attribute() already_exists?: boolean;
  @Attribute(date) expires_at?: Date | null;
}
