/*
 * Adds the login and query types of Sophus to the shared settings. As with the other bureaus, the
 * endpoint and the general inputs come from the base class.
 */
import { Attribute } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import { BUREAU_LIST, bureauSections, FinancialConsultationModel } from './FinancialConsultation.model';

const LOGIN = 'Sophus - Login';
const sophus = inputs({ displayGroup: LOGIN });

/** The settings for checking customers' credit at the bureau Sophus. */
export class SophusModel extends FinancialConsultationModel {
  static override readonly type = 'SophusMethod';
  static override readonly smartTableOptions = BUREAU_LIST;
  static override readonly formSections = () => bureauSections(LOGIN);

  @sophus.login('Código') @Attribute() code?: string;
  @sophus.secret('Senha') @Attribute() password?: string;
  @sophus.text('Solicitante') @Attribute() solicitante?: string;

  /**
   * The number is part of the choice itself: the value is the whole text `309 - Acerta`, not
   * `309`.
   */
  @sophus.choice('Tipo de consulta para pessoa física', ['309 - Acerta', '310 - Acerta Essencial'], {
    required: true,
  })
  @Attribute()
  consultation_type_pf?: string;

  /**
   * Still required, although there is just one choice.
   */
  @sophus.choice('Tipo de consulta para pessoa jurídica', ['622 - Define Negocio'], { required: true })
  @Attribute()
  consultation_type_pj?: string;
}
