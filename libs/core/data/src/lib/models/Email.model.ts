import { inputs } from '@qov/core/decorator';
import { date } from '../fields/converters';
import { Attribute } from '../fields/declarations';
import { QOVValidators } from '../validators/QOVValidators';
import { AbstractModel } from './abstract.model';
import { excerpt } from './excerpt';
import { listOf } from './smart-table-options';

const email = inputs({ wrapper_class: 'col-12' });

/** The template of an e-mail that the server sends. */
export class EmailModel extends AbstractModel {
  static override readonly type: string = 'Email';
  static override readonly endpoint: string = 'core_email';
  static override readonly smartTableOptions = listOf({
    id: '#',
    subject: 'Subject',
    code: 'Code',
    created: 'Created',
    content: { title: 'Content', filter: 'content__icontains', valuePrepareFunction: excerpt },
  });

  @Attribute() override id!: string;

  @email.text('Subject', { required: true }) @Attribute() subject!: string;
  @email.text('From') @Attribute() email_from?: string;

  @email.text('Code', {
    required: true,
    validators: [QOVValidators.slug],
    placeholder: 'Enter the Email Code',
  })
  @Attribute()
  code!: string;

  @email.code('Email Content', { required: true }) @Attribute() content!: string;

  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;

  override toString(): string {
    return this.textFrom(this.code, super.toString());
  }
}
