import { ExtraOptions } from '@qov/core/decorator';
import { date } from '../fields/converters';
import { Attribute } from '../fields/declarations';
import { AbstractModel } from './abstract.model';
import type { SmartTableOptions } from './smart-table-options';

/** One of the websites that the server serves. */
export class CoreWebsiteModel extends AbstractModel {
  static override readonly type: string = 'core_website';
  static override readonly endpoint: string = 'core_website';
  static override readonly smartTableOptions: SmartTableOptions | null = {
    columns: {
      protocol: { title: 'Protocolo', type: 'text' },
      domain: { title: 'Domain', type: 'text' },
      code: { title: 'Code', type: 'text' },
    },
  };

  @Attribute() override id!: string;

  @ExtraOptions({
    type: 'ngSelect',
    label: 'Protocol',
    wrapper_class: 'col-4',
    required: true,
    value: 'http',
    options: [
      { id: 'http', name: 'HTTP' },
      { id: 'https', name: 'HTTPS' },
    ],
  })
  @Attribute()
  protocol!: string;

  @ExtraOptions({
    type: 'text',
    label: 'Domain',
    wrapper_class: 'col-8',
    required: true,
    placeholder: 'Enter the Website Domain',
  })
  @Attribute()
  domain!: string;

  @ExtraOptions({
    type: 'text',
    label: 'Code',
    required: true,
    placeholder: 'Enter the code',
  })
  @Attribute()
  code!: string;

  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;
}
