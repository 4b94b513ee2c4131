import { AbstractModel, Attribute, HasMany, yesOrNo, type SmartTableOptions } from '@qov/core/data';
import { ExtraOptions } from '@qov/core/decorator';
import type { OptionModel } from './Option.model';

/** The choices that a customer has with a product. */
export class ProductOptionsModel extends AbstractModel {
  static override readonly type = 'ProductOptions';
  static override readonly endpoint = 'store/product-options';
  static override readonly include = 'options';
  static override readonly smartTableOptions: SmartTableOptions = {
    columns: {
      id: { title: 'Id', type: 'text' },
      slug: { title: 'Slug', type: 'text' },
      is_required: { title: 'Is Required', type: 'text', valuePrepareFunction: yesOrNo },
      allow_custom: { title: 'Allow Custom', type: 'text', valuePrepareFunction: yesOrNo },
    },
  };

  @Attribute() override id!: string;

  @ExtraOptions({ type: 'text', label: 'Slug', wrapper_class: 'col-12', required: true })
  @Attribute()
  slug!: string;

  @ExtraOptions({ type: 'text', label: 'Title', wrapper_class: 'col-12', required: true })
  @Attribute()
  title?: string;

  @ExtraOptions({ type: 'switch', label: 'Is Required', wrapper_class: 'col-6', value: false })
  @Attribute()
  is_required?: boolean;

  /** Whether the customer may write a note in place of a choice. */
  @ExtraOptions({ type: 'switch', label: 'Allow Custom', wrapper_class: 'col-6', value: false })
  @Attribute()
  allow_custom?: boolean;

  @ExtraOptions({
    type: 'relationship_checkbox',
    formType: 'array',
    label: 'Options',
    wrapper_class: 'col-12',
    model: 'Option',
  })
  @HasMany()
  options?: OptionModel[];

  override toString(): string {
    return this.textFrom(`(${this.pk})`, this.slug);
  }
}
