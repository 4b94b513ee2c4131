import { inputs } from '@qov/core/decorator';
import { date } from '../fields/converters';
import { Attribute } from '../fields/declarations';
import { AbstractModel } from './abstract.model';
import { sectionsOf } from './display-groups';
import { listOf } from './smart-table-options';

const GENERAL = 'General';
const CONFIGS = 'Configs';
const general = inputs({ displayGroup: GENERAL });
const { flag } = inputs({ displayGroup: CONFIGS });

/** The server's permitted actions in a management system (ERP). `ERPIntegrationModel` holds the connection to it. */
export class IntegratorModel extends AbstractModel {
  static override readonly type = 'Integration';
  static override readonly endpoint = 'integrator/integration';
  static override readonly smartTableOptions = listOf({ id: '#', integration: 'Integration', name: 'Name' });
  static override readonly formSections = () => sectionsOf(GENERAL, CONFIGS);

  @Attribute() override id!: string;

  @general.flag('Is Active') @Attribute() is_active?: boolean;

  @general.choice(
    'Integration',
    {
      ixc: 'IXC',
      poi: 'POI',
      elite: 'Elite',
      flex: 'Flex',
      interfocus: 'Interfocus',
      mksolutions: 'MKSolutions',
      voalle: 'Voalle',
      topsapp: 'TopSapp',
      vipbr: 'VipBR',
    },
    { required: true, placeholder: 'Select your integration' },
  )
  @Attribute()
  integration!: string;

  @flag('Enable Create Orders Remotely') @Attribute() enable_create_orders_remotely?: boolean;
  @flag('Enable Create Customers Remotely') @Attribute() enable_create_customers_remotely?: boolean;
  @flag('Enable Get Customers Bills') @Attribute() enable_get_customer_bills?: boolean;
  @flag('Enable Create Products Remotely') @Attribute() enable_create_products_remotely?: boolean;
  @flag('Enable Get Remote Customer') @Attribute() enable_get_remote_customer?: boolean;
  @flag('Enable Update Remote Password') @Attribute() enable_update_remote_password?: boolean;
  @flag('Enable Create Remote Lead') @Attribute() enable_create_remote_lead?: boolean;

  @flag('Enable change the prospect/contract/lead status remotely')
  @Attribute()
  enable_change_status_remotely?: boolean;

  @flag('Enable update the prospect/contract/lead observation remotely')
  @Attribute()
  enable_append_observation_remotely?: boolean;

  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;

  /** The server sends it with some records only. It is no `@Attribute`, so that no save sends it back. */
  readonly code?: string;

  override toString(): string {
    return this.textFrom(this.code, super.toString());
  }
}
