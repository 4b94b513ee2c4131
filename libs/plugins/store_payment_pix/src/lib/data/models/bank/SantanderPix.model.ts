import { Attribute, BelongsTo } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import type { MediaModel } from '@qov/core/media';
import { IntegrationPixModel, integrationSections } from '../IntegrationPix.model';

const SANTANDER = 'Santander';
const credential = inputs({
  displayGroup: SANTANDER,
  wrapper_class: 'col-6',
  placeholder: '',
  required: true,
});
const secureFile = inputs({
  displayGroup: SANTANDER,
  wrapper_class: 'col-6',
  // A private key must never lie among the files that anyone can open.
  options: { is_secure: true },
});

/** An account at Santander, with the store's credentials for the bank's API. */
export class SantanderPixModel extends IntegrationPixModel {
  static override readonly type: string = 'SantanderPix';
  static override readonly formSections = () => integrationSections(SANTANDER);

  @credential.text('Consumer Key') @Attribute() consumer_key?: string;
  @credential.secret('Consumer Secret') @Attribute() consumer_secret?: string;
  @secureFile.image('Selecione arquivo .crt', 'Media') @BelongsTo() crt_file?: MediaModel | null;
  @secureFile.image('Selecione arquivo .key', 'Media') @BelongsTo() key_file?: MediaModel | null;
}
