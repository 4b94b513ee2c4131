import { Attribute, BelongsTo } from '@qov/core/data';
import type { UserModel } from '@qov/core/users';
import { ErpRecordModel } from './erp-record';

/** A customer's support ticket. */
export class IssueModel extends ErpRecordModel {
  static override readonly type = 'Issue';
  static override readonly endpoint = 'integrator/issue';

  @Attribute() protocol!: string;
  @Attribute() subject?: string;
  @Attribute() plan_service?: string;
  @Attribute() description?: string;
  @Attribute() status?: string;
  @Attribute() attendance_code?: string;
  @BelongsTo() customer?: UserModel | null;
  @Attribute() attachments?: unknown;

  protected get key(): string {
    return this.protocol;
  }
}
