/*
 * Extends the general PIX account with one bank's credentials, shown in a section after the
 * general one.
 */
import { Attribute } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import { IntegrationPixModel, integrationSections } from '../IntegrationPix.model';

const BANCO_DO_BRASIL = 'Banco do Brasil';
/**
 * Defaults for the three credentials: each is required and takes a full row.
 */
const credential = inputs({
  displayGroup: BANCO_DO_BRASIL,
  wrapper_class: 'col-12',
  placeholder: '',
  required: true,
});

/** An account at Banco do Brasil, with the store's credentials for the bank's API. */
export class BancoDoBrasilPixModel extends IntegrationPixModel {
  /**
   * Must equal the key of this class in the map of PIX models.
   */
  static override readonly type: string = 'BancoDoBrasilPix';
  static override readonly formSections = () => integrationSections(BANCO_DO_BRASIL);

  @credential.text('Chave da Aplicação (developer_application_key)') @Attribute() application_key?: string;
  @credential.text('Cliente ID (client_id)') @Attribute() client_id?: string;
  @credential.secret('Client Secret (client_secret)') @Attribute() client_secret?: string;
}
