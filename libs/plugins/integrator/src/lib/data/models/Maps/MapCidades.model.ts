import { Attribute } from '@qov/core/data';
import { mapList, noted, RemoteIdModel } from './Map.model';

/** The id that a city has in the ERP. */
export class MapCidadesModel extends RemoteIdModel {
  static override readonly type = 'IntegrationRemoteCity';
  static override readonly endpoint = 'integrator/map/remote_city';
  static override readonly smartTableOptions = mapList({ remote_id: 'ID Remoto', city_name: 'Cidade' });

  @noted.text('Cidade') @Attribute() city_name?: string;
}
