import { RemoteIdModel } from './Map.model';

/** A reseller in the ERP. */
export class MapRevendedoresModel extends RemoteIdModel {
  static override readonly type = 'IntegrationRemoteReseller';
  static override readonly endpoint = 'integrator/map/remote_reseller';
}
