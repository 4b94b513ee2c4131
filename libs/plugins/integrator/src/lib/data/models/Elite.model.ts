/*
 * Adds Elite's own section to the form that the ERP models share: the connection first, then
 * defaults for prospects and for tickets opened in the app. Small helpers build the ticket
 * decorators, so that a question is worded once and only the area changes. Columns of the list
 * come from `ERPKindModel`.
 */
import { Attribute } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import { ERPKindModel, erpSections } from './ERPIntegraton.model';

const ELITE = 'Elite - Configurações';
const elite = inputs({ displayGroup: ELITE });
const ticket = inputs({ displayGroup: ELITE, wrapper_class: 'col-4' });

/**
 * The area ends the question: `department('técnico')` is labelled "Abertura de chamado APP - Qual
 * o departamento técnico?". It is a plain string here, so the compiler doesn't catch a misspelt
 * area.
 */
const department = (area: string) =>
  ticket.lookup(`Abertura de chamado APP - Qual o departamento ${area}?`, 'IssueDepartmentViewSet');
const ticketType = (area: string) =>
  ticket.lookup(`Abertura de chamado APP - Qual o tipo de chamado ${area}?`, 'AttendanceViewSet');
/**
 * Names `StaffViewSet`, where `position` in `ticketInputs` names `StaffPositionViewSet`; swapping
 * in the shared helper would change the choices as well as the label.
 */
const staff = (area: string) =>
  ticket.lookup(
    `Abertura de chamado APP - Qual o cargo dos responsáveis de chamado ${area}?`,
    'StaffViewSet',
  );

/** How the server reaches the ERP Elite, and who gets the tickets that customers open in the app. */
export class EliteModel extends ERPKindModel {
  static override readonly type = 'Elite';
  static override readonly formSections = () => erpSections(ELITE);

  /**
   * The widths of this field and the next three add up to a full row of twelve columns: 4 + 3 + 3
   * + 2.
   */
  @elite.text('Endpoint - Link da API do Elite', { wrapper_class: 'col-4' }) @Attribute() endpoint?: string;
  @elite.login('Usuário - API', { wrapper_class: 'col-3' }) @Attribute() username?: string;
  @elite.secret('Senha', { wrapper_class: 'col-3' }) @Attribute() password?: string;

  @elite.choice('Versão', ['isp5', 'isp6'], { wrapper_class: 'col-2' })
  @Attribute()
  version?: 'isp5' | 'isp6' | null;

  @elite.text('Link Central do Assinante', { wrapper_class: 'col-12' }) @Attribute() link_central?: string;

  /**
   * The input takes numbers, but the attribute is typed as a string, so convert it before doing
   * arithmetic.
   */
  @elite.count('Habilitação Provisória APP - Quantos Nº de dias de internet liberada?', {
    inputType: 'number',
    wrapper_class: 'col-6',
  })
  @Attribute()
  number_days_of_free_internet?: string;

  @elite.lookup('Qual a situação de um novo prospecto enviado pelo site?', 'ProspectStatusViewSet', {
    wrapper_class: 'col-6',
  })
  @Attribute()
  new_prospect_status_situation?: string | null;

  @department('técnico') @Attribute() issue_technical_department?: string | null;
  @department('comercial') @Attribute() issue_commercial_department?: string | null;
  @department('financeiro') @Attribute() issue_elite_financial_department?: string | null;
  @ticketType('técnico') @Attribute() issue_technical_type?: string | null;
  @ticketType('comercial') @Attribute() issue_commercial_type?: string | null;
  @ticketType('financeiro') @Attribute() issue_financial_type?: string | null;
  @staff('técnico') @Attribute() issue_technical_staff_position?: string | null;
  @staff('comercial') @Attribute() issue_commercial_staff_position?: string | null;
  @staff('financeiro') @Attribute() issue_financial_staff_position?: string | null;
}
