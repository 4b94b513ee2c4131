/*
 * Adds two sections to the shared ERP form: one for the connection and the ticket defaults, and
 * one for the address used by quick leads. `settings` and `ticket` are separate sets of decorators
 * that share the first section, while `lead` fills the second.
 */
import { Attribute } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import { ERPKindModel, erpSections } from './ERPIntegraton.model';
import { ticketInputs } from './ticket-inputs';

const SETTINGS = 'MkSolutions - Configurações';
const QUICK_LEAD = 'MkSolutions - Quick Lead';
const settings = inputs({ displayGroup: SETTINGS, wrapper_class: 'col-6' });
const ticket = ticketInputs({ displayGroup: SETTINGS, wrapper_class: 'col-6' });
const lead = inputs({ displayGroup: QUICK_LEAD, wrapper_class: 'col-4' });

/** How the server reaches the ERP MK Solutions, and the address it gives there to leads without one. */
export class MkSolutionsModel extends ERPKindModel {
  static override readonly type = 'MkSolutions';
  static override readonly formSections = () => erpSections(SETTINGS, QUICK_LEAD);

  /**
   * This field and the next set widths of their own, 9 + 3, to share one row in place of the usual
   * 6 + 6.
   */
  @settings.text('Endpoint - Link da API do Mk Solutions', { wrapper_class: 'col-9' })
  @Attribute()
  endpoint?: string;

  /**
   * Kept as text, so leading zeros in a code survive.
   */
  @settings.text('Código da conta Banco', { wrapper_class: 'col-3' }) @Attribute() conta?: string;
  @settings.secret('Token') @Attribute() token?: string;
  @settings.secret('Contra-Senha') @Attribute() password?: string;

  /**
   * Tickets take a department and a type for each area but no staff position, so at `col-6` each
   * area fills one row.
   */
  @ticket.department('comercial') @Attribute() issue_commercial_department?: string | null;
  @ticket.type('comercial') @Attribute() issue_commercial_type?: string | null;
  @ticket.department('financeiro') @Attribute() issue_financial_department?: string | null;
  @ticket.type('financeiro') @Attribute() issue_financial_type?: string | null;
  @ticket.department('técnico') @Attribute() issue_technical_department?: string | null;
  @ticket.type('técnico') @Attribute() issue_technical_type?: string | null;

  /**
   * The label tells staff to fill in the six address fields below before they turn this on.
   */
  @lead.flag('Ativar Quick Lead (Todas as infos precisam estar preenchidas)', { wrapper_class: 'col-12' })
  @Attribute()
  quick_lead_enable?: boolean;

  @lead.text('CEP') @Attribute() quick_lead_cep?: string;
  /**
   * This field and the next three ask for codes, not names; only the CEP and the number are
   * entered as they are.
   */
  @lead.text('Cod. Estado') @Attribute() quick_lead_uf?: string;
  @lead.text('Cod. Cidade') @Attribute() quick_lead_cidade?: string;
  @lead.text('Cod. Bairro') @Attribute() quick_lead_bairro?: string;
  @lead.text('Cod. Logradouro') @Attribute() quick_lead_logradouro?: string;
  @lead.text('Número') @Attribute() quick_lead_numero?: string;
}
