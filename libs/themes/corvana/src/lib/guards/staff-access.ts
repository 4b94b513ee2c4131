import type { ConfigGroups } from '@qov/core/services';
import type { UserModel } from '@qov/core/users';

/** The settings that name the group of each kind of staff work. */
const STAFF_GROUPS = ['collector_groups', 'delivery_groups', 'pickup_groups', 'packing_groups'] as const;

export type StaffGroup = (typeof STAFF_GROUPS)[number];
type Settings = ConfigGroups['store_manager_config'];

/** Whether the user belongs to the group that the server's settings name for the work. */
export function isInGroup(user: UserModel, work: StaffGroup, settings: Settings): boolean {
  return Boolean(user.groups?.some(({ id }) => id === settings[work]));
}

/** Whether the user may enter the staff's screens. */
export function isAdmitted(user: UserModel, settings: Settings): boolean {
  return Boolean(
    user.is_superuser || (user.is_staff && STAFF_GROUPS.some((work) => isInGroup(user, work, settings))),
  );
}
