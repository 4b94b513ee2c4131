/*
 * Adds one section to the shared ERP form, with the login to TopSapp and the defaults for tickets:
 * one priority, and a category and type for each of three areas. The helpers here replace
 * `ticketInputs`, whose labels and singular area names differ.
 */
import { Attribute } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import { ERPKindModel, erpSections } from './ERPIntegraton.model';

const TOP_SAPP = 'TopSapp - Configurações';
const topSapp = inputs({ displayGroup: TOP_SAPP });

/**
 * Uses the list that other ERPs use for departments, under another label: `category('comerciais')`
 * reads "Categoria para atendimentos comerciais".
 */
const category = (area: string) =>
  topSapp.lookup(`Categoria para atendimentos ${area}`, 'IssueDepartmentViewSet');
const ticketType = (area: string) => topSapp.lookup(`Tipo para atendimentos ${area}`, 'AttendanceViewSet');

/** How the server reaches the ERP TopSapp, and the priority, category and type of tickets there. */
export class TopSappModel extends ERPKindModel {
  static override readonly type = 'TopSapp';
  static override readonly formSections = () => erpSections(TOP_SAPP);

  @topSapp.text('Endpoint - Link da API do TopSapp') @Attribute() endpoint?: string;
  @topSapp.login('Usuário') @Attribute() username?: string;
  @topSapp.secret('Senha') @Attribute() password?: string;
  @topSapp.text('Identificador') @Attribute() identificador?: string;

  /**
   * The options are an array, so the word shown is also the value kept; the union type below must
   * list the same three words.
   */
  @topSapp.choice('Prioridade', ['BAIXA', 'NORMAL', 'ALTA'])
  @Attribute()
  prioridade?: 'BAIXA' | 'NORMAL' | 'ALTA' | null;

  @category('comerciais') @Attribute() issue_commercial_category?: string | null;
  @ticketType('comerciais') @Attribute() issue_commercial_type?: string | null;
  @category('financeiros') @Attribute() issue_financial_category?: string | null;
  @ticketType('financeiros') @Attribute() issue_financial_type?: string | null;
  @category('técnicos') @Attribute() issue_technical_category?: string | null;
  @ticketType('técnicos') @Attribute() issue_technical_type?: string | null;
}
