/*
 * Describes a category record: its endpoint, the columns of its list, and fields that serve both
 * as attributes and as form inputs. It extends `AbstractModel` directly, so unlike the page kinds
 * it has no surrounding blocks and no `page_class`.
 */
import { AbstractModel, Attribute, date, listOf, QOVValidators } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';

const category = inputs({ wrapper_class: 'col-12' });

/** A subject that posts are grouped by. */
export class PageCategoryModel extends AbstractModel {
  static override readonly type: string = 'PageCategory';
  static override readonly endpoint: string = 'cms/page-category';
  static override readonly smartTableOptions = listOf({ id: 'ID', name: 'Name', slug: 'slug' });

  @Attribute() override id!: string;

  @category.text('Name', { placeholder: '', required: true }) @Attribute() name!: string;

  @category.text('Slug', { placeholder: '', required: true, validators: [QOVValidators.slug] })
  @Attribute()
  slug!: string;

  /**
   * The form demands a description, yet the type stays optional, so code that reads it must cope
   * with undefined.
   */
  @category.text('Description', { placeholder: '', required: true }) @Attribute() description?: string;
  @category.flag('Mostrar Categoria?', { value: false }) @Attribute() is_displayable?: boolean;

  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;

  override toString(): string {
    return this.textFrom(this.name, super.toString());
  }
}
