/*
 * Describes a single debt, which ties the consultation that found it to the company that is owed.
 * Staff can open a debt from the list but not add or delete one there, and the form only displays
 * it.
 */
import { AbstractModel, Attribute, BelongsTo, date, listOf, localTime } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import type { BlockedCompanyModel } from './BlockedCompany.model';
import type { ConsultationModel } from './Consultation.model';

/**
 * Shared by all inputs here, so that none of them can be edited.
 */
const found = inputs({ disabled: true, required: true });

/** A customer's debt to a company, found by a credit check. */
export class DebtModel extends AbstractModel {
  static override readonly type = 'Debt';
  static override readonly endpoint = 'financial-consultation/debt';
  static override readonly smartTableOptions = listOf(
    {
      id: 'Id',
      name: 'Nome',
      created: { title: 'Criado', valuePrepareFunction: localTime },
      value: 'Valor',
      type: 'Tipo',
    },
    { actions: { add: false, edit: true, delete: false, position: 'left' } },
  );

  @Attribute() override id!: string;
  @found.text('Nome') @Attribute() name!: string;
  @found.text('Criado em') @Attribute(date) created!: Date;
  @found.text('Valor') @Attribute() value!: string;
  @found.text('Tipo') @Attribute() type!: string;
  /**
   * Stays a string, unlike `created`, which the `date` converter turns into a `Date`.
   */
  @found.text('Data do débito') @Attribute() debt_date!: string;

  @BelongsTo() consultation?: ConsultationModel | null;
  @BelongsTo() company?: BlockedCompanyModel | null;
}
