import type { ModelClass } from '@qov/core/data';
import { SocialAccountModel } from './data/models/SocialAccount.model';
import { SocialAuthModel } from './data/models/SocialAuth.model';
import { SocialTokenModel } from './data/models/SocialToken.model';

/** For the back office; the app itself reads none of them. */
export const SOCIAL_MODELS: Record<string, ModelClass> = {
  SocialAccount: SocialAccountModel,
  SocialToken: SocialTokenModel,
  SocialAuth: SocialAuthModel,
};
