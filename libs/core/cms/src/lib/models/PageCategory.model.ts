import { AbstractModel, Attribute, date, QOVValidators, type SmartTableOptions } from '@qov/core/data';
import { ExtraOptions } from '@qov/core/decorator';

/** A subject that posts are grouped by. */
export class PageCategoryModel extends AbstractModel {
  static override readonly type: string = 'PageCategory';
  static override readonly endpoint: string = 'cms/page-category';
  static override readonly smartTableOptions: SmartTableOptions | null = {
    columns: {
      id: { title: 'ID', type: 'text' },
      name: { title: 'Name', type: 'text' },
      slug: { title: 'slug', type: 'text' },
    },
  };

  @Attribute() override id!: string;

  @ExtraOptions({
    type: 'text',
    label: 'Name',
    placeholder: '',
    wrapper_class: 'col-12',
    required: true,
  })
  @Attribute()
  name!: string;

  @ExtraOptions({
    type: 'text',
    label: 'Slug',
    placeholder: '',
    wrapper_class: 'col-12',
    required: true,
    validators: [QOVValidators.slug],
  })
  @Attribute()
  slug!: string;

  @ExtraOptions({
    type: 'text',
    label: 'Description',
    placeholder: '',
    wrapper_class: 'col-12',
    required: true,
  })
  @Attribute()
  description?: string;

  @ExtraOptions({ type: 'switch', label: 'Mostrar Categoria?', wrapper_class: 'col-12', value: false })
  @Attribute()
  is_displayable?: boolean;

  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;

  override toString(): string {
    return this.textFrom(this.name, super.toString());
  }
}
