import { inputs } from '@qov/core/decorator';
import { date } from '../fields/converters';
import { Attribute, BelongsTo } from '../fields/declarations';
import { QOVValidators } from '../validators/QOVValidators';
import { AbstractModel } from './abstract.model';
import { AuthorModel } from './Author.model';
import { listOf } from './smart-table-options';

const theme = inputs();

/** The server's record of an installed theme. This app doesn't use it. */
export class ThemeModel extends AbstractModel {
  static override readonly type: string = 'core_theme';
  static override readonly endpoint: string = 'core_theme';
  static override readonly smartTableOptions = listOf({
    name: 'Name',
    slug: 'Url Path',
    version: 'Version',
    current_version: 'Current Version',
  });

  @Attribute() override id!: string;

  @theme.text('Name', { required: true, placeholder: 'Enter the Theme Name' }) @Attribute() name!: string;

  @theme.text('Slug', { required: true, validators: [QOVValidators.slug], placeholder: 'Enter the Slug' })
  @Attribute()
  slug!: string;

  /** The module that implements the theme. */
  @Attribute() module_name?: string;
  @Attribute() version?: string;
  @Attribute() current_version?: string;
  @Attribute() active?: boolean;
  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;

  @theme.input('ngSelect', 'Author', {
    wrapper_class: 'col-6',
    model: AuthorModel,
    backendResourceName: 'Author',
  })
  @BelongsTo(() => AuthorModel)
  author?: AuthorModel | null;

  /** The theme that this one extends. */
  @theme.input('ngSelect', 'Page', { wrapper_class: 'col-6', model: ThemeModel, backendResourceName: 'Page' })
  @BelongsTo(() => ThemeModel)
  parent?: ThemeModel | null;
}
