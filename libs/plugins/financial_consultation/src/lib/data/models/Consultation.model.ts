/*
 * Holds the result of one credit check: the person or company asked about, the address, the score
 * and the debts found. The record links the order that it concerns to the `DebtModel` records,
 * which point back through `consultation`. The fields carry no input decorators, so they only map
 * what the server sends. The related models are imported as types only, which keeps this file and
 * the one of `DebtModel` from loading each other.
 */
import { AbstractModel, Attribute, BelongsTo, HasMany, listOf, localTime } from '@qov/core/data';
import type { OrderModel } from '@qov/plugins/store';
import type { DebtModel } from './Debt.model';

/** A credit bureau's answer about the customer of an order. It has no inputs: only the server writes it. */
export class ConsultationModel extends AbstractModel {
  static override readonly type = 'Consultation';
  static override readonly endpoint = 'financial-consultation/consultation';
  /**
   * Five of the many fields are enough to find a check; the rest are left to the opened record.
   */
  static override readonly smartTableOptions = listOf(
    {
      id: 'Id',
      customer_document_number: 'CPF/CNPJ',
      score: 'Score',
      created: { title: 'Consultado em', valuePrepareFunction: localTime },
      result: 'Resultado',
    },
    { actions: { add: true, edit: true, delete: false, position: 'left' } },
  );

  @Attribute() override id!: string;
  @Attribute() name?: string;
  @Attribute() customer_name?: string;
  /**
   * A string, as no `date` converter is given, whereas `created` in `DebtModel` is a `Date`. The
   * `created` columns of both lists use `localTime`.
   */
  @Attribute() created?: string;
  @Attribute() customer_mothers_name?: string;
  @Attribute() customer_phone_number?: string;
  @Attribute() customer_mobile_number?: string;
  @Attribute() customer_fax_number?: string;
  @Attribute() customer_gender?: string;
  /**
   * Also left as the server's text, so it has no date methods.
   */
  @Attribute() customer_birth_date?: string;
  /** The CPF or CNPJ that was asked about. */
  @Attribute() customer_document_number?: string;
  @Attribute() customer_document_situation?: string;
  /** A person's identity card, or the state registration of a company. */
  @Attribute() customer_rg_or_ie?: string;
  @Attribute() customer_rg_orgao_emissor?: string;
  @Attribute() customer_rg_data_emissao?: string;
  @Attribute() customer_uf_emissor?: string;
  @Attribute() customer_civil_state?: string;
  @Attribute() customer_scholarity?: string;
  @Attribute() customer_spouse_document_number?: string;
  @Attribute() customer_occupation?: string;
  @Attribute() customer_profession?: string;
  @Attribute() customer_rent?: string;
  @Attribute() customer_company?: string;
  @Attribute() customer_company_position?: string;
  @Attribute() customer_company_admission?: string;

  @Attribute() address_street?: string;
  @Attribute() address_complement?: string;
  @Attribute() address_neighborhood?: string;
  @Attribute() address_city?: string;
  @Attribute() address_uf?: string;
  @Attribute() address_zip?: string;

  /**
   * The amounts and scores in this group are strings. Convert them before comparing: as strings,
   * `'90' > '450'` is true, because only the first differing character counts.
   */
  @Attribute() debts_amount?: string;
  @Attribute() score?: string;
  @Attribute() percentage?: string;
  @Attribute() message?: string;

  @Attribute() company_recommendation?: string;
  @Attribute() company_risk?: string;
  @Attribute() company_class?: string;
  @Attribute() company_field?: string;
  @Attribute() company_branch_qty?: string;
  @Attribute() company_society_type?: string;
  @Attribute() company_cnae?: string;
  @Attribute() company_nire?: string;

  /** Whether the result was sent by e-mail: here to the shop's administrators, below to the customer. */
  @Attribute() cmail_admin_sended?: string;
  @Attribute() mail_customer_sended?: string;

  @Attribute() result?: string;
  @Attribute() debts_resume?: string;
  @Attribute() non_debts_resume?: string;

  /**
   * Null or undefined when no order is at hand, so check it before reading the customer's order.
   */
  @BelongsTo() order?: OrderModel | null;
  /**
   * The single records; `debts_amount` and `debts_resume` are separate attributes and are not
   * computed from this list here.
   */
  @HasMany() debt?: DebtModel[];
}
