import { Attribute } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import { CoverageKindModel } from './Coverage.model';

const maps = inputs();

/** The InMaps service, with the internet provider's access to it. */
export class InMapsModel extends CoverageKindModel {
  static override readonly type = 'InMaps';

  @maps.text('Endpoint', { required: true }) @Attribute() endpoint!: string;
  @maps.secret('Token', { required: true }) @Attribute() token!: string;
}
