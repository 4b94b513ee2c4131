import { AbstractModel, Attribute, HasMany, type SmartTableOptions } from '@qov/core/data';
import { ExtraOptions } from '@qov/core/decorator';
import { PermissionModel } from './Permission.model';

/** A group of users, such as the pickers of the stores, with the rights that it gives. */
export class GroupModel extends AbstractModel {
  static override readonly type: string = 'Group';
  static override readonly endpoint: string = 'group';
  static override readonly include: string | null = 'permissions';
  static override readonly smartTableOptions: SmartTableOptions | null = {
    columns: { name: { title: 'Name', type: 'text' } },
  };

  @Attribute() override id!: string;

  @ExtraOptions({ type: 'text', label: 'Name', wrapper_class: 'col-12' })
  @Attribute()
  name!: string;

  @ExtraOptions({
    formType: 'array',
    type: 'relationship_checkbox',
    label: 'Permissions',
    wrapper_class: 'col-12',
    model: PermissionModel,
  })
  @HasMany(() => PermissionModel)
  permissions?: PermissionModel[];

  override toString(): string {
    return this.textFrom(this.name, super.toString());
  }
}
