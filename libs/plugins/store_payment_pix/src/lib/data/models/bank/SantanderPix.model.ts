import { Attribute, BelongsTo } from '@qov/core/data';
import { ExtraOptions, type FieldOptions } from '@qov/core/decorator';
import type { MediaModel } from '@qov/core/media';
import { IntegrationPixModel, integrationSections } from '../IntegrationPix.model';

const SANTANDER = 'Santander';
const credential: FieldOptions = {
  type: 'text',
  placeholder: '',
  wrapper_class: 'col-6',
  required: true,
  displayGroup: SANTANDER,
};
const secureFile: FieldOptions = {
  type: 'selectImage',
  formType: 'group',
  model: 'Media',
  // A private key must never lie among the files that anyone can open.
  options: { is_secure: true },
  wrapper_class: 'col-6',
  displayGroup: SANTANDER,
};

/** An account at Santander, with the store's credentials for the bank's API. */
export class SantanderPixModel extends IntegrationPixModel {
  static override readonly type: string = 'SantanderPix';
  static override readonly formSections = () => integrationSections(SANTANDER);

  @ExtraOptions({ ...credential, label: 'Consumer Key' })
  @Attribute()
  consumer_key?: string;

  @ExtraOptions({ ...credential, label: 'Consumer Secret', inputType: 'password' })
  @Attribute()
  consumer_secret?: string;

  @ExtraOptions({ ...secureFile, label: 'Selecione arquivo .crt' })
  @BelongsTo()
  crt_file?: MediaModel | null;

  @ExtraOptions({ ...secureFile, label: 'Selecione arquivo .key' })
  @BelongsTo()
  key_file?: MediaModel | null;
}
