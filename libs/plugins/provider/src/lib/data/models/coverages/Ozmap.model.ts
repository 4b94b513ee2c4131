/*
 * Keeps the URL and credentials of one Ozmap source next to the inherited name and flags; only the
 * URL is required, the other three may stay empty.
 */
import { Attribute } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import { CoverageKindModel } from './Coverage.model';

const ozmap = inputs();

/** The Ozmap service, with the internet provider's access to it. */
export class OzmapModel extends CoverageKindModel {
  static override readonly type = 'Ozmap';

  @ozmap.text('URL', { required: true }) @Attribute() url!: string;
  @ozmap.login('Username') @Attribute() username?: string;
  @ozmap.secret('Password') @Attribute() password?: string;
  @ozmap.secret('API Key') @Attribute() api_key?: string;
}
