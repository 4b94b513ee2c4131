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
/** A private key must never lie among the files that anyone can open. */
const secureFile = (extension: string) =>
  credential.image(`Selecione arquivo .${extension}`, 'Media', {
    required: false,
    options: { is_secure: true, extension },
  });

/** An account at Santander, with the store's credentials for the bank's API. */
export class SantanderPixModel extends IntegrationPixModel {
  static override readonly type: string = 'SantanderPix';
  static override readonly formSections = () => integrationSections(SANTANDER);

  @credential.text('Consumer Key') @Attribute() consumer_key?: string;
  @credential.secret('Consumer Secret') @Attribute() consumer_secret?: string;
  @secureFile('crt') @BelongsTo() crt_file?: MediaModel | null;
  @secureFile('key') @BelongsTo() key_file?: MediaModel | null;
}
