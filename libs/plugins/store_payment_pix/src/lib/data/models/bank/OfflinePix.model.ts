import { Attribute, BelongsTo, type EmailModel } from '@qov/core/data';
import { ExtraOptions } from '@qov/core/decorator';
import { IntegrationPixModel, integrationSections } from '../IntegrationPix.model';

const OFFLINE = 'Offline';

/** PIX without a bank's interface: the store learns of its charges by e-mail. */
export class OfflinePixModel extends IntegrationPixModel {
  static override readonly type: string = 'OfflinePix';
  static override readonly include: string | null = 'template_mail';
  static override readonly formSections = () => integrationSections(OFFLINE);

  @ExtraOptions({ type: 'switch', label: 'Enviar Cópia para E-mail', value: true, displayGroup: OFFLINE })
  @Attribute()
  send_email?: boolean;

  @ExtraOptions({
    type: 'ngSelect',
    label: 'Template de E-mail',
    model: 'Email',
    required: true,
    displayGroup: OFFLINE,
  })
  @BelongsTo()
  template_mail?: EmailModel | null;

  @ExtraOptions({
    type: 'text',
    label: 'E-mail para receber cópia dos PIXs gerados',
    required: true,
    displayGroup: OFFLINE,
  })
  @Attribute()
  email!: string;
}
