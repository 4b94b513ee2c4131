import { RemoteIdModel } from './Map.model';

/** The id that a product category of the shop has in the ERP. */
export class MapCategoriasModel extends RemoteIdModel {
  static override readonly type = 'IntegrationRemoteCategory';
  static override readonly endpoint = 'integrator/map/remote_category';
}
