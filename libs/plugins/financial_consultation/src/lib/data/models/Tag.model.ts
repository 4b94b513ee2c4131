/*
 * Describes the tags that group companies for credit checks. `BlockedCompanyModel` assigns them,
 * and `FinancialConsultationModel` picks the ones to block. Each tag can also carry a rule of its
 * own.
 */
import { AbstractModel, Attribute, listOf } from '@qov/core/data';
import { inputs, type JsonLogicRule } from '@qov/core/decorator';
import { REPROVE_AMOUNTS } from './rule-amounts';

/**
 * No display group is given, as this form defines no sections.
 */
const tag = inputs();

/** A label for companies to which customers owe money. A credit check can reject them by its rule. */
export class TagModel extends AbstractModel {
  static override readonly type = 'Tag';
  static override readonly endpoint = 'financial-consultation/tags';
  static override readonly smartTableOptions = listOf(
    { id: 'Id', name: 'Nome', slug: 'Slug' },
    { editable: false, actions: { add: true, edit: true, delete: true, position: 'left' } },
  );

  @Attribute() override id!: string;
  @tag.text('Nome', { required: true }) @Attribute() name!: string;
  @tag.text('Slug', { required: true }) @Attribute() slug!: string;
  @tag.lines('Descrição') @Attribute() desc?: string;

  @tag.rule('Reprova baseado em regra customizada (Deixe em branco para desativar)', {
    json_logic_options_url: '/api/financial-consultation/tags/reprove_options/',
    json_logic_amounts: REPROVE_AMOUNTS,
  })
  @Attribute()
  reprove_custom_logic?: JsonLogicRule | null;

  /**
   * Lets a tag stand in text: the company list joins its tags with `join`, which calls this method
   * for each one.
   */
  override toString(): string {
    return this.textFrom(this.name);
  }
}
