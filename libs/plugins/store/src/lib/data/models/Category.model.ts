import {
  AbstractModel,
  Attribute,
  BelongsTo,
  date,
  HasMany,
  QOVValidators,
  type SmartTableOptions,
} from '@qov/core/data';
import { ExtraOptions, POSITION_MASK } from '@qov/core/decorator';
import type { MediaModel } from '@qov/core/media';
import type { ProductModel } from './Product.model';

/** A branch of the tree by which customers browse the products. */
export class CategoryModel extends AbstractModel {
  static override readonly type = 'ProductCategory';
  static override readonly endpoint = 'store/category';
  static override readonly include = 'products,icon,background_image,banner';
  static override readonly smartTableOptions: SmartTableOptions = {
    columns: {
      name: { title: 'Nome', type: 'text' },
      description: { title: 'Descrição', type: 'text' },
    },
  };

  @Attribute() override id!: string;

  @ExtraOptions({
    type: 'text',
    label: 'Name',
    wrapper_class: 'col-12',
    placeholder: 'Enter the Category name',
    required: true,
  })
  @Attribute()
  name!: string;

  @ExtraOptions({
    type: 'text',
    label: 'URL da Categoria',
    wrapper_class: 'col-6',
    placeholder: 'Enter the Category URL',
    required: true,
    validators: [QOVValidators.slug],
  })
  @Attribute()
  slug?: string;

  @ExtraOptions({
    type: 'text',
    inputType: 'number',
    mask: POSITION_MASK,
    label: 'Ordenação de Categoria',
    wrapper_class: 'col-6',
  })
  @Attribute()
  position?: number;

  /** Whether the category stands in the top-level lists, whatever its place in the tree. */
  @Attribute() is_displayable?: boolean;
  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;
  @Attribute() background_image_url?: string | null;
  @Attribute() icon_url?: string | null;
  @Attribute() banner_url?: string | null;

  @BelongsTo() parent?: CategoryModel | null;
  @HasMany() children?: CategoryModel[];

  @ExtraOptions({
    type: 'selectImage',
    formType: 'group',
    label: 'Imagem de fundo',
    wrapper_class: 'col-4',
    model: 'Media',
  })
  @BelongsTo()
  background_image?: MediaModel | null;

  @ExtraOptions({
    type: 'selectImage',
    formType: 'group',
    label: 'Icone da Category',
    wrapper_class: 'col-4',
    model: 'Media',
  })
  @BelongsTo()
  icon?: MediaModel | null;

  @ExtraOptions({
    type: 'selectImage',
    formType: 'group',
    label: 'Banner da Category',
    wrapper_class: 'col-4',
    model: 'Media',
  })
  @BelongsTo()
  banner?: MediaModel | null;

  /** HTML. */
  @ExtraOptions({
    type: 'codeEditor',
    label: 'Description',
    wrapper_class: 'col-12',
    element_class: 'small',
    required: true,
  })
  @Attribute()
  description?: string;

  @ExtraOptions({
    type: 'relationship_checkbox',
    formType: 'array',
    label: 'Products',
    wrapper_class: 'col-12',
    model: 'Product',
  })
  @HasMany()
  products?: ProductModel[];
}
