import { RemoteIdModel } from './Map.model';

/** A category of products in the ERP. */
export class MapCategoriasModel extends RemoteIdModel {
  static override readonly type = 'IntegrationRemoteCategory';
  static override readonly endpoint = 'integrator/map/remote_category';
}
