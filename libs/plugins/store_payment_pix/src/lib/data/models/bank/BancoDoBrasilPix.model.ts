import { Attribute } from '@qov/core/data';
import { ExtraOptions, type FieldOptions } from '@qov/core/decorator';
import { IntegrationPixModel, integrationSections } from '../IntegrationPix.model';

const BANCO_DO_BRASIL = 'Banco do Brasil';
const credential: FieldOptions = {
  type: 'text',
  placeholder: '',
  wrapper_class: 'col-12',
  required: true,
  displayGroup: BANCO_DO_BRASIL,
};

/** An account at Banco do Brasil, with the store's credentials for the bank's API. */
export class BancoDoBrasilPixModel extends IntegrationPixModel {
  static override readonly type: string = 'BancoDoBrasilPix';
  static override readonly formSections = () => integrationSections(BANCO_DO_BRASIL);

  @ExtraOptions({ ...credential, label: 'Chave da Aplicação (developer_application_key)' })
  @Attribute()
  application_key?: string;

  @ExtraOptions({ ...credential, label: 'Cliente ID (client_id)' })
  @Attribute()
  client_id?: string;

  @ExtraOptions({ ...credential, label: 'Client Secret (client_secret)', inputType: 'password' })
  @Attribute()
  client_secret?: string;
}
