import { RemoteIdModel } from './Map.model';

/** The id that a reseller of the shop has in the ERP. */
export class MapRevendedoresModel extends RemoteIdModel {
  static override readonly type = 'IntegrationRemoteReseller';
  static override readonly endpoint = 'integrator/map/remote_reseller';
}
