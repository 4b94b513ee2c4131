import {
  AbstractModel,
  AddressModel,
  Attribute,
  BelongsTo,
  date,
  escapeHtml,
  HasMany,
  type SmartTableOptions,
} from '@qov/core/data';
import { ExtraOptions } from '@qov/core/decorator';
import { GroupModel } from './Group.model';
import { PermissionModel } from './Permission.model';

/** A person who signs in: a customer or a member of the staff. */
export class UserModel extends AbstractModel {
  static override readonly type: string = 'User';
  static override readonly endpoint: string = 'user';
  static override readonly include: string | null = 'groups';
  static override readonly smartTableOptions: SmartTableOptions | null = {
    columns: {
      id: { title: 'ID', type: 'text', filter: 'id__icontains' },
      username: { title: 'Username', type: 'text', filter: 'username__icontains' },
      first_name: { title: 'First Name', type: 'text', filter: 'first_name__icontains' },
      last_name: { title: 'Last Name', type: 'text', filter: 'last_name__icontains' },
      email: {
        title: 'Email',
        type: 'html',
        filter: 'email__icontains',
        valuePrepareFunction: (email) => escapeHtml(email),
      },
    },
  };

  @Attribute() override id!: string;

  /** The first name or, for a company, its trading name. */
  @ExtraOptions({ type: 'text', label: 'First Name', wrapper_class: 'col-4' })
  @Attribute()
  first_name!: string;

  @ExtraOptions({ type: 'text', label: 'Middle Name', wrapper_class: 'col-4' })
  @Attribute()
  middle_name?: string | null;

  /** The last name or, for a company, its legal name. */
  @ExtraOptions({ type: 'text', label: 'Last Name', wrapper_class: 'col-4' })
  @Attribute()
  last_name!: string;

  /** The digits of the CPF or CNPJ. A guest account has neither yet: its username begins with "guest_". */
  @ExtraOptions({ type: 'text', label: 'Username', wrapper_class: 'col-4' })
  @Attribute()
  username!: string;

  @ExtraOptions({ type: 'text', label: 'Email', wrapper_class: 'col-4', inputType: 'email' })
  @Attribute()
  email!: string;

  @ExtraOptions({ type: 'text', label: 'Mobile', wrapper_class: 'col-4', inputType: 'tel' })
  @Attribute()
  mobile?: string | null;

  /** Sent, but never returned by the server. */
  @ExtraOptions({ type: 'text', label: 'Password', wrapper_class: 'col-4', inputType: 'password' })
  @Attribute()
  password?: string;

  /** Whether the account came from a social network and has no password to change. */
  @Attribute() empty_pass?: boolean;
  @Attribute() is_tfa_enabled?: boolean;
  @Attribute() is_email_verified?: boolean;
  @Attribute() is_mobile_verified?: boolean;
  @Attribute() is_active?: boolean;

  @ExtraOptions({ type: 'switch', label: 'Funcionário', wrapper_class: 'col-4', value: false })
  @Attribute()
  is_staff?: boolean;

  @Attribute() is_superuser?: boolean;
  @Attribute() extra_data?: Record<string, unknown> | null;
  @Attribute() last_login?: string | null;
  @BelongsTo(() => AddressModel) default_shipping_address?: AddressModel | null;
  @BelongsTo(() => AddressModel) default_billing_address?: AddressModel | null;
  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;
  /** The day of birth as YYYY-MM-DD. */
  @Attribute() dob?: string | null;
  @Attribute() gender?: string | null;
  @Attribute() marital_status?: string | null;
  @Attribute() phone?: string | null;
  /** Data that only this phone stores for the user: it starts empty, whatever the server sends. */
  @Attribute() data: Record<string, unknown> = {};

  @ExtraOptions({
    formType: 'array',
    type: 'relationship_checkbox',
    label: 'Groups',
    wrapper_class: 'col-12',
    model: GroupModel,
  })
  @HasMany(() => GroupModel)
  groups?: GroupModel[];

  @HasMany(() => PermissionModel) user_permissions?: PermissionModel[];

  /** The first and last name, as the staff's screens show an order's customer. */
  get name(): string {
    return `${this.first_name ?? ''} ${this.last_name ?? ''}`;
  }

  get full_name(): string {
    const { first_name, middle_name, last_name } = this;
    return [first_name, middle_name, last_name].filter(Boolean).join(' ').trim();
  }
  set full_name(typed: string) {
    const [first, ...others] = typed.trim().split(' ');
    this.first_name = first!;
    const last = others.pop();
    if (last === undefined) return;
    this.middle_name = others.join(' ');
    this.last_name = last;
  }

  get is_guest(): boolean {
    return (this.id ?? null) === null;
  }

  override toString(): string {
    return `${this.name} [ID: ${this.pk}]`;
  }
}
