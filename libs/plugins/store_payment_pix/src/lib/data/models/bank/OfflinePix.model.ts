/*
 * Extends the general PIX account with the e-mail settings that stand in for a bank's credentials,
 * in a section of their own.
 */
import { Attribute, BelongsTo, type EmailModel } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import { IntegrationPixModel, integrationSections } from '../IntegrationPix.model';

const OFFLINE = 'Offline';
const offline = inputs({ displayGroup: OFFLINE });

/** PIX without a bank's interface: the store learns of its charges by e-mail. */
export class OfflinePixModel extends IntegrationPixModel {
  static override readonly type: string = 'OfflinePix';
  /**
   * Requests the template together with the account, so that the form can show the one chosen.
   */
  static override readonly include: string | null = 'template_mail';
  static override readonly formSections = () => integrationSections(OFFLINE);

  /**
   * Starts switched on for a new account.
   */
  @offline.flag('Enviar Cópia para E-mail', { value: true }) @Attribute() send_email?: boolean;

  @offline.input('ngSelect', 'Template de E-mail', { model: 'Email', required: true })
  @BelongsTo()
  template_mail?: EmailModel | null;

  @offline.text('E-mail para receber cópia dos PIXs gerados', { required: true }) @Attribute() email!: string;
}
