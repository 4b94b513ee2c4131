/*
 * Describes a product category: its place in a tree through `parent` and `children`, its products,
 * its images and the inputs to edit it. `parent`, `children` and `is_displayable` have no input
 * decorator, so the form does not offer them.
 */
import { AbstractModel, Attribute, BelongsTo, date, HasMany, listOf, QOVValidators } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import type { MediaModel } from '@qov/core/media';
import type { ProductModel } from './Product.model';

const category = inputs({ wrapper_class: 'col-12' });
const { image } = inputs({ wrapper_class: 'col-4' });

/** A branch of the tree by which customers browse the products. */
export class CategoryModel extends AbstractModel {
  /**
   * Differs from the class name, unlike `Bank` or `Box`, so references by type must use
   * `ProductCategory`.
   */
  static override readonly type = 'ProductCategory';
  static override readonly endpoint = 'store/category';
  /**
   * Names the products and the three images but neither `parent` nor `children`, so don't count on
   * those two being loaded.
   */
  static override readonly include = 'products,icon,background_image,banner';
  static override readonly smartTableOptions = listOf({ name: 'Nome', description: 'Descrição' });

  @Attribute() override id!: string;

  @category.text('Name', { placeholder: 'Enter the Category name', required: true })
  @Attribute()
  name!: string;

  /**
   * The slug becomes part of a URL, hence a format check on top of `required`.
   */
  @category.text('URL da Categoria', {
    wrapper_class: 'col-6',
    placeholder: 'Enter the Category URL',
    required: true,
    validators: [QOVValidators.slug],
  })
  @Attribute()
  slug?: string;

  @category.position('Ordenação de Categoria', { wrapper_class: 'col-6' }) @Attribute() position?: number;

  /** Whether the category stands in the top-level lists, whatever its place in the tree. */
  @Attribute() is_displayable?: boolean;
  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;
  /**
   * This and the next two are plain URLs beside the `Media` relations below; the form's inputs are
   * on the relations.
   */
  @Attribute() background_image_url?: string | null;
  @Attribute() icon_url?: string | null;
  @Attribute() banner_url?: string | null;

  @BelongsTo() parent?: CategoryModel | null;
  @HasMany() children?: CategoryModel[];

  @image('Imagem de fundo', 'Media') @BelongsTo() background_image?: MediaModel | null;
  @image('Icone da Category', 'Media') @BelongsTo() icon?: MediaModel | null;
  @image('Banner da Category', 'Media') @BelongsTo() banner?: MediaModel | null;

  /** HTML. */
  @category.code('Description', { element_class: 'small', required: true }) @Attribute() description?: string;
  /**
   * The second argument names the type of the records to choose from: `Product` here, `Media` for
   * the images.
   */
  @category.ticks('Products', 'Product') @HasMany() products?: ProductModel[];
}
