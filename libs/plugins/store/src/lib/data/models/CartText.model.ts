import { AbstractModel, Attribute, date, HasMany, type SmartTableOptions } from '@qov/core/data';
import { ExtraOptions, POSITION_MASK } from '@qov/core/decorator';
import type { ProductModel } from './Product.model';

/** A text that the back office attaches to carts: to all of them, or to those with certain products. */
export abstract class CartTextModel extends AbstractModel {
  static override readonly include: string | null = 'products';
  static override readonly smartTableOptions: SmartTableOptions | null = {
    columns: {
      content: { title: 'Content', type: 'html' },
      position: { title: 'Position Number', type: 'text' },
      created: { title: 'Created', type: 'text' },
    },
  };

  @Attribute() override id!: string;

  @ExtraOptions({ type: 'switch', label: 'Apply to All carts?', wrapper_class: 'col-4', value: true })
  @Attribute()
  all_carts!: boolean;

  @ExtraOptions({ type: 'switch', label: 'Enabled?', wrapper_class: 'col-4', value: true })
  @Attribute()
  enabled!: boolean;

  @ExtraOptions({ type: 'text', mask: POSITION_MASK, label: 'Position', wrapper_class: 'col-4', value: 0 })
  @Attribute()
  position!: number;

  @ExtraOptions({
    type: 'codeEditor',
    label: 'Term Condition',
    wrapper_class: 'col-12',
    element_class: 'small',
  })
  @Attribute()
  content!: string;

  @ExtraOptions({
    type: 'relationship_checkbox',
    formType: 'array',
    label: 'Products',
    model: 'Product',
    conditional: { '!=': [{ var: 'all_carts' }, true] },
  })
  @HasMany()
  products?: ProductModel[];

  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;
}
