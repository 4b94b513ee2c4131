import { AbstractModel, Attribute, BelongsTo, ContentTypeModel } from '@qov/core/data';

/** One right over one kind of record. */
export class PermissionModel extends AbstractModel {
  static override readonly type: string = 'Permission';
  static override readonly endpoint: string = 'permission';

  @Attribute() override id!: string;
  @Attribute() name!: string;
  /** The name by which the app asks for the right. */
  @Attribute() codename!: string;
  @BelongsTo(() => ContentTypeModel) content_type?: ContentTypeModel | null;

  override toString(): string {
    return this.textFrom(this.name, this.codename && `(${this.codename})`);
  }
}
