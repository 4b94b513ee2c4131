import { inputs } from '@qov/core/decorator';
import { date } from '../fields/converters';
import { Attribute, BelongsTo } from '../fields/declarations';
import { QOVValidators } from '../validators/QOVValidators';
import { AbstractModel } from './abstract.model';
import { AuthorModel } from './Author.model';
import { listOf } from './smart-table-options';

const plugin = inputs();

/** The server's record of an installed plug-in. This app doesn't use it. */
export class PluginModel extends AbstractModel {
  static override readonly type: string = 'core_plugin';
  static override readonly endpoint: string = 'core_plugin';
  static override readonly smartTableOptions = listOf({
    name: 'Name',
    slug: 'Url Path',
    version: 'Version',
    current_version: 'Current Version',
  });

  @Attribute() override id!: string;

  @plugin.text('Name', { required: true, placeholder: 'Enter the Plugin Name' }) @Attribute() name!: string;

  @plugin.text('Slug', {
    required: true,
    validators: [QOVValidators.slug],
    placeholder: 'Enter the Plugin slug',
  })
  @Attribute()
  slug!: string;

  @Attribute() current_version?: string;
  @Attribute() version?: string;
  @Attribute() active?: boolean;
  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;

  @plugin.input('ngSelect', 'Author', {
    wrapper_class: 'col-6',
    model: AuthorModel,
    backendResourceName: 'Author',
  })
  @BelongsTo(() => AuthorModel)
  author?: AuthorModel | null;
}
