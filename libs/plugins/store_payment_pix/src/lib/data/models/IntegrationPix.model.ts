/*
 * Holds what the PIX accounts of all banks have in common: the endpoint, the columns of the list
 * and the general section of the form. The model for a bank extends the class, adds its own fields
 * and passes its section's name to the helper, which puts the general section first.
 */
import {
  AbstractModel,
  Attribute,
  date,
  listOf,
  sectionsOf,
  simOuNao,
  type DisplayColumn,
} from '@qov/core/data';
import { inputs } from '@qov/core/decorator';

const GENERAL = 'PIX - Geral';
/**
 * Puts each field made with it into the general section, so that the fields needn't name it.
 */
const general = inputs({ displayGroup: GENERAL });

/** The form sections for one bank: the one that all have, then its own. */
export const integrationSections = (own: string): DisplayColumn[] => sectionsOf(GENERAL, own);

/** An account that receives PIX payments, and the base class of the models for each bank. */
export class IntegrationPixModel extends AbstractModel {
  /**
   * The wide type string lets a bank's model override this with its own name; the literal type
   * would not allow it.
   */
  static override readonly type: string = 'IntegrationPix';
  static override readonly endpoint: string = 'pix/integration';
  static override readonly smartTableOptions = listOf({
    is_active: { title: 'Ativo', valuePrepareFunction: simOuNao },
    alias: 'Nome',
    pix_key: 'Chave PIX',
    bank: 'Banco',
  });

  @Attribute() override id!: string;
  @Attribute() model_type?: string;

  @general.flag('Ativo', { value: true, wrapper_class: 'col-3' }) @Attribute() is_active?: boolean;

  @general.text('Alias (Nome)', { wrapper_class: 'col-9', required: true })
  @Attribute()
  alias?: string | null;

  @general.text('Chave PIX', { wrapper_class: 'col-12', required: true }) @Attribute() pix_key!: string;

  @general.text('Nome do Recebedor', { wrapper_class: 'col-6', required: true })
  @Attribute()
  merchant_name!: string;

  @general.text('Cidade do Recebedor', { wrapper_class: 'col-6', required: true })
  @Attribute()
  merchant_city!: string;

  /**
   * This field and the next three share a row: four times 3 of the grid's 12 columns.
   */
  @general.text('CEP do Recebedor', { wrapper_class: 'col-3', required: true })
  @Attribute()
  merchant_postal_code!: string;

  @general.text('Versão do Pix (deixar em branco para usar a ultima)', { wrapper_class: 'col-3' })
  @Attribute()
  pix_revision?: number | null;

  /**
   * Shown only; the form doesn't let anyone edit it.
   */
  @general.text('Banco', { wrapper_class: 'col-3', disabled: true }) @Attribute() bank?: string;

  @general.choice(
    'Ambiente',
    { sandbox: 'Sandbox', homologation: 'Homologação', production: 'Produção' },
    { wrapper_class: 'col-3', required: true },
  )
  @Attribute()
  environment?: 'sandbox' | 'homologation' | 'production';

  @general.lines('Descrição base', { options: { rows: 4 }, wrapper_class: 'col-12', required: true })
  @Attribute()
  base_description!: string;

  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;

  /**
   * The dash belongs to the alias and goes away with it. For the alias Loja, the bank Santander
   * and the id 3, the parts are "Loja -", "Santander" and "[ID: 3]".
   */
  override toString(): string {
    return this.textFrom(this.alias && `${this.alias} -`, this.bank, `[ID: ${this.id}]`);
  }
}
