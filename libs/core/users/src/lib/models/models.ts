import type { ModelClass } from '@qov/core/data';
import { GroupModel } from './Group.model';
import { PermissionModel } from './Permission.model';
import { UserModel } from './User.model';

/** The models of this library by the type names that the server writes. */
export const USER_MODELS: Record<string, ModelClass> = {
  User: UserModel,
  Group: GroupModel,
  Permission: PermissionModel,
};
