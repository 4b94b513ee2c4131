import { Attribute, yesOrNo } from '@qov/core/data';
import { mapList, noted, RemoteIdModel } from './Map.model';

/** The id that an order of the shop has in the ERP, or the id of the ticket that was opened there in its place. */
export class MapPedidosModel extends RemoteIdModel {
  static override readonly type = 'IntegrationRemoteOrder';
  static override readonly endpoint = 'integrator/map/remote_order';
  static override readonly smartTableOptions = mapList({
    remote_id: 'ID Remoto',
    remote_message: 'Menssagem Remota',
    is_issue: { title: 'É Issue?', valuePrepareFunction: yesOrNo },
  });

  @noted.text('Menssagem Remota') @Attribute() remote_message?: string;
  @noted.flag('Aberto como atendimento?') @Attribute() is_issue?: boolean;
}
