import { AbstractModel, Attribute, date, listOf, sectionsOf } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';

enum DisplayGroups {
  customer = 'Customer',
  address = 'Address',
  extra = 'Extra',
}

const customer = inputs({ displayGroup: DisplayGroups.customer, disabled: true });
const address = inputs({ displayGroup: DisplayGroups.address, disabled: true });
const extra = inputs({ displayGroup: DisplayGroups.extra, disabled: true });

/** Somebody who asked for internet access at their address. */
export class LeadModel extends AbstractModel {
  static override readonly type = 'Lead';
  static override readonly endpoint = 'provider/lead';
  static override readonly smartTableOptions = listOf(
    { id: '#', name: 'Name', neighborhood: 'Neighborhood', city: 'City', state: 'State' },
    { actions: { add: false, edit: true, delete: false, position: 'left' }, editable: false },
  );
  static override readonly formSections = () => sectionsOf(...Object.values(DisplayGroups));

  @Attribute() override id!: string;
  @customer.text('Name') @Attribute() name!: string;
  @customer.text('Email') @Attribute() email?: string | null;
  @customer.text('Phone') @Attribute() phone?: string | null;
  @address.text('Address') @Attribute() address?: string | null;
  @address.text('Number') @Attribute() number?: string | null;
  @address.text('Neighborhood') @Attribute() neighborhood?: string | null;
  @address.text('City') @Attribute() city?: string | null;
  @address.text('State') @Attribute() state?: string | null;
  @address.text('Postal Code') @Attribute() postal_code?: string | null;
  @address.text('Latitude') @Attribute() latitude?: string | null;
  @address.text('Longitude') @Attribute() longitude?: string | null;
  /** Whether the internet provider serves that address. */
  @extra.flag('Coverage') @Attribute() coverage?: boolean;
  @extra.text('Criação') @Attribute(date) created?: Date;
  @extra.text('Reseller ID') @Attribute() reseller?: string | null;

  @extra.code('Extra Data', { disabled: false, options: { language: 'json' } })
  @Attribute()
  extra_data?: Record<string, unknown> | null;

  @Attribute(date) updated?: Date;

  override toString(): string {
    return this.textFrom(this.name);
  }
}
