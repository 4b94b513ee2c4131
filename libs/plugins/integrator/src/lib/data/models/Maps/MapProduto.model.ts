import { RemoteIdModel } from './Map.model';

/** The id that a product of the shop has in the ERP. */
export class MapProdutoModel extends RemoteIdModel {
  static override readonly type = 'IntegrationRemoteProduct';
  static override readonly endpoint = 'integrator/map/remote_product';
}
