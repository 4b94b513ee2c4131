/*
 * Holds a user's identity at a social network together with the token for it and the token's
 * expiry.
 */
import { AbstractModel, Attribute, BelongsTo, date } from '@qov/core/data';
import type { UserModel } from '@qov/core/users';

/** A user's account at a social network. */
export class SocialAccountModel extends AbstractModel {
  /**
   * Typed as string, not as the literal, so that a subclass may set another value.
   */
  static override readonly type: string = 'SocialAccount';
  static override readonly endpoint: string = 'social-network/social-account';

  @Attribute() override id!: string;
  @Attribute() social_network?: string;
  @Attribute() external_user_id?: string;
  @Attribute() token?: string;
  @Attribute() token_secret?: unknown;
  @Attribute(date) expires_at?: Date | null;
  @BelongsTo() user?: UserModel | null;
}
