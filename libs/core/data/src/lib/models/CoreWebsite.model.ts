import { inputs, optionsOf } from '@qov/core/decorator';
import { date } from '../fields/converters';
import { Attribute } from '../fields/declarations';
import { AbstractModel } from './abstract.model';
import { listOf } from './smart-table-options';

const website = inputs({ required: true });

/** One of the websites that the server serves. */
export class CoreWebsiteModel extends AbstractModel {
  static override readonly type: string = 'core_website';
  static override readonly endpoint: string = 'core_website';
  static override readonly smartTableOptions = listOf({
    protocol: 'Protocolo',
    domain: 'Domain',
    code: 'Code',
  });

  @Attribute() override id!: string;

  @website.input('ngSelect', 'Protocol', {
    wrapper_class: 'col-4',
    value: 'http',
    options: optionsOf({ http: 'HTTP', https: 'HTTPS' }),
  })
  @Attribute()
  protocol!: string;

  @website.text('Domain', { wrapper_class: 'col-8', placeholder: 'Enter the Website Domain' })
  @Attribute()
  domain!: string;

  @website.text('Code', { placeholder: 'Enter the code' }) @Attribute() code!: string;

  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;

  override toString(): string {
    return this.textFrom(this.domain);
  }
}
