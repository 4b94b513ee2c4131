import { RemoteIdModel } from './Map.model';

/** A product in the ERP. */
export class MapProdutoModel extends RemoteIdModel {
  static override readonly type = 'IntegrationRemoteProduct';
  static override readonly endpoint = 'integrator/map/remote_product';
}
