/*
 * Shows a log message in a disabled box of twelve rows, and lists it after the id and dates that
 * `mapList` puts first. It extends `MapModel` directly, as a message has no remote id.
 */
import { Attribute } from '@qov/core/data';
import { MapModel, mapList, noted } from './Map.model';

/** A message in the log of the integrations. */
export class MapLogsModel extends MapModel {
  static override readonly type = 'IntegrationAdminLog';
  static override readonly endpoint = 'integrator/map/remote_log';
  static override readonly smartTableOptions = mapList({ message: 'Menssagem' });

  @noted.lines('Menssagem', { options: { rows: 12 } }) @Attribute() message?: string;
}
