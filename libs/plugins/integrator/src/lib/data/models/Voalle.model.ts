/*
 * Adds one section to the shared ERP form, with the connection to Voalle and the ticket defaults
 * for three areas. `voalle` and `ticket` put their inputs in the same group, and neither sets a
 * width.
 */
import { Attribute } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import { ERPKindModel, erpSections } from './ERPIntegraton.model';
import { ticketInputs } from './ticket-inputs';

const VOALLE = 'Voalle - Configurações';
const voalle = inputs({ displayGroup: VOALLE });
const ticket = ticketInputs({ displayGroup: VOALLE });

/** How the server reaches the ERP Voalle, and the department and type of tickets there. */
export class VoalleModel extends ERPKindModel {
  static override readonly type = 'Voalle';
  static override readonly formSections = () => erpSections(VOALLE);

  @voalle.text('Endpoint - Link da API da Voalle') @Attribute() endpoint?: string;
  @voalle.login('Usuário') @Attribute() username?: string;
  @voalle.secret('Senha') @Attribute() password?: string;
  /**
   * A second secret beside the user's password; the two are separate attributes.
   */
  @voalle.secret('Segredo') @Attribute() client_secret?: string;
  @voalle.text('Syndata') @Attribute() syndata?: string;

  /**
   * The label says "Processo", but the choices come from `IssueDepartmentViewSet`, as the field's
   * name suggests. Staff positions, which `ticketInputs` also offers, aren't used here.
   */
  @ticket.department('comercial') @Attribute() issue_commercial_department?: string | null;
  @ticket.type('comercial') @Attribute() issue_commercial_type?: string | null;
  @ticket.department('financeiro') @Attribute() issue_financial_department?: string | null;
  @ticket.type('financeiro') @Attribute() issue_financial_type?: string | null;
  @ticket.department('técnico') @Attribute() issue_technical_department?: string | null;
  @ticket.type('técnico') @Attribute() issue_technical_type?: string | null;
}
