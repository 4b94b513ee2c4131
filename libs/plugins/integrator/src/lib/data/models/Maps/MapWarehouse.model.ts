import { RemoteIdModel } from './Map.model';

/** The id that a store of the chain has in the ERP. */
export class MapWarehouseModel extends RemoteIdModel {
  static override readonly type = 'IntegrationRemoteWarehouse';
  static override readonly endpoint = 'integrator/map/remote_warehouse';
}
