import { RemoteIdModel } from './Map.model';

/** A store in the ERP. */
export class MapWarehouseModel extends RemoteIdModel {
  static override readonly type = 'IntegrationRemoteWarehouse';
  static override readonly endpoint = 'integrator/map/remote_warehouse';
}
