/*
 * Describes the companies whose debts matter to credit checks, with their debts and tags as
 * related records. The form has three sections, and the group of each input must equal the `name`
 * of one of them. `DebtModel` and this class refer to each other, but through type-only imports,
 * so neither file loads the other at run time.
 */
import { AbstractModel, Attribute, HasMany, listOf, sectionsOf, simOuNao } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import type { DebtModel } from './Debt.model';
import type { TagModel } from './Tag.model';

/**
 * General is only the default: `debt` and `tags` override it below.
 */
const company = inputs({ displayGroup: 'general' });

/** A company to which customers owe money. While `is_active` is set, credit checks can reject them for it. */
export class BlockedCompanyModel extends AbstractModel {
  static override readonly type = 'BlockedCompany';
  static override readonly endpoint = 'financial-consultation/blocked-company';
  static override readonly include = 'debt,tags';
  static override readonly smartTableOptions = listOf({
    id: 'Id',
    name: 'Nome',
    is_active: { title: 'Monitorar Empresa?', valuePrepareFunction: simOuNao },
    document_number: 'Documento',
    tags: {
      title: 'Tags',
      // `join` calls `toString` on each tag, which `TagModel` bases on its name. Missing tags give
      // an empty cell.
      valuePrepareFunction: (tags) => ((tags as TagModel[] | undefined) ?? []).join(', '),
    },
  });
  static override readonly formSections = () =>
    sectionsOf(
      { name: 'general', title: 'Geral' },
      { name: 'debts', title: '', card_wrapper: false },
      { name: 'tags', title: '', card_wrapper: true },
    );

  @Attribute() override id!: string;
  @company.text('Name', { required: true }) @Attribute() name!: string;
  @company.flag('Monitorar Empresa?') @Attribute() is_active?: boolean;
  @company.text('Número do documento') @Attribute() document_number?: string | null;
  @company.rows('Débitos', 'Debt', { displayGroup: 'debts' }) @HasMany() debt?: DebtModel[];
  @company.ticks('Tags', 'Tag', { displayGroup: 'tags' }) @HasMany() tags?: TagModel[];
}
