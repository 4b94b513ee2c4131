/*
 * Adds four sections to the shared ERP form: connection and customer defaults, contracts, bills
 * and tickets. A set of decorators is made once for each section, or for each width within it, and
 * a field joins a section through the set it uses. Fixed choices come from the constants below,
 * and the others are lookups that name a list, such as `FilialViewSet`.
 */
import { Attribute } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import { ERPKindModel, erpSections } from './ERPIntegraton.model';
import { ticketInputs } from './ticket-inputs';

const SETTINGS = 'Ixc - Configurações';
const CONTRACTS = 'Ixc - Contratos';
const BILLS = 'Ixc - Boletos';
const TICKETS = 'Ixc - Chamados';
/**
 * `wide` and `narrow` fill the same section and differ only in width: two wide inputs or four
 * narrow ones make a row of twelve columns.
 */
const wide = inputs({ displayGroup: SETTINGS, wrapper_class: 'col-6' });
const narrow = inputs({ displayGroup: SETTINGS, wrapper_class: 'col-3' });
const contract = inputs({ displayGroup: CONTRACTS, wrapper_class: 'col-6' });
const bill = inputs({ displayGroup: BILLS, wrapper_class: 'col-6' });
/**
 * The helpers of `ticketInputs` accept only the three areas of its `Area` type, so a misspelt area
 * fails to compile.
 */
const ticket = ticketInputs({ displayGroup: TICKETS, wrapper_class: 'col-4' });

/**
 * The keys are the values kept. `NONE` is a choice of its own, distinct from null, which means
 * that nothing was chosen.
 */
const createContractTypes = {
  ALL: 'Todos os clientes',
  NEW: 'Clientes novos (sem cadastro no IXC)',
  NONE: 'Nenhum',
};

const contractTypes = { I: 'Internet', T: 'Telefonia', S: 'Serviços' };

/** Sorted by the states' full names. */
const states = 'AC AL AP AM BA CE DF ES GO MA MT MS MG PA PB PR PE PI RJ RN RS RO RR SC SP SE TO'.split(' ');

/** The stages of a prospect. */
const cancelledStatus = {
  C: 'C - Novo',
  S: 'S - Sondagem',
  A: 'A - Apresentado',
  N: 'N - Negociando',
  V: 'V - Vencemos',
  P: 'P - Perdemos',
  AB: 'AB - Abortamos',
  SV: 'SV - Sem Viabilidade',
  SP: 'SP - Sem Porta Disponível',
};

/** How the server reaches the ERP IXC, and what new customers, contracts and tickets get there. */
export class IxcModel extends ERPKindModel {
  static override readonly type = 'Ixc';
  /**
   * The order of these arguments sets the order of the sections, whatever the order of the fields:
   * tickets come last though their fields are declared early. With the two shared sections in
   * front, the form has six.
   */
  static override readonly formSections = () => erpSections(SETTINGS, CONTRACTS, BILLS, TICKETS);

  @wide.text('Endpoint - Link da API do Ixc') @Attribute() endpoint?: string;
  @wide.secret('Token') @Attribute() token?: string;

  /**
   * Each area takes a department, a type and a position, which at `col-4` fill one row.
   */
  @ticket.department('comercial') @Attribute() issue_commercial_department?: string | null;
  @ticket.type('comercial') @Attribute() issue_commercial_type?: string | null;
  @ticket.position('comercial') @Attribute() issue_commercial_staff_position?: string | null;
  @ticket.department('financeiro') @Attribute() issue_financial_department?: string | null;
  @ticket.type('financeiro') @Attribute() issue_financial_type?: string | null;
  @ticket.position('financeiro') @Attribute() issue_financial_staff_position?: string | null;
  @ticket.department('técnico') @Attribute() issue_technical_department?: string | null;
  @ticket.type('técnico') @Attribute() issue_technical_type?: string | null;
  @ticket.position('técnico') @Attribute() issue_technical_staff_position?: string | null;

  @narrow.flag('Criar lead para cliente já existente?') @Attribute() create_lead_existing_customers?: boolean;
  @narrow.flag('Enviar arquivos?') @Attribute() send_files?: boolean;
  @narrow.flag('Enviar pdf?') @Attribute() send_pdf?: boolean;
  /**
   * An array makes each code its own label, so "SP" is both shown and kept. The list has 27 codes:
   * 26 states and the federal district.
   */
  @narrow.choice('Estado padrão dos clientes', states) @Attribute() state_fallback?: string | null;
  /**
   * An object keeps the key and shows the text: "AB - Abortamos" gives `AB`. Here `SP` is a stage
   * of a prospect, not the state in the field above.
   */
  @narrow.choice('Status de cancelamento', cancelledStatus) @Attribute() cancelled_status?: string | null;
  @wide.lookup('Filial', 'FilialViewSet') @Attribute() filial?: string | null;

  @contract.choice('Criar contrato para?', createContractTypes) @Attribute() create_contract?: string | null;
  @contract.choice('Tipo do contrato', contractTypes) @Attribute() contract_type?: string | null;

  @contract.lookup('Carteira de Cobrança', 'CarteiraCobrancaViewSet')
  @Attribute()
  carteira_cobranca?: string | null;

  @contract.lookup('Tipo de Cobrança', 'BillingTypeViewSet') @Attribute() billing_type?: string | null;

  @contract.lookup('Tipo de Documento de Cobrança', 'BillingDocumentTypeViewSet')
  @Attribute()
  billing_document_type?: string | null;

  /**
   * Chosen from `StaffViewSet`, while the ticket positions above come from `StaffPositionViewSet`,
   * so values of the two kinds can't be exchanged.
   */
  @contract.lookup('Vendedor Padrão', 'StaffViewSet') @Attribute() contract_seller?: string | null;

  @contract.lookup('Modelo para Impressão', 'ModeloImpressaoViewSet')
  @Attribute()
  modelo_impressao?: string | null;

  @bill.lookup('Caixa (fallback)', 'ContasViewSet') @Attribute() contas?: string | null;

  @bill.lookup('Planejamento Analítico (fallback)', 'PlanejamentosViewSet')
  @Attribute()
  planejamento_analitico?: string | null;
}
