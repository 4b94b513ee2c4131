import { AbstractModel, Attribute, BelongsTo, date, HasMany } from '@qov/core/data';
import { ExtraOptions, MEASURE_MASK, MONEY_MASK, POSITION_MASK } from '@qov/core/decorator';
import { ProductClasses } from '../interfaces/Product.interface';
import type { CategoryModel } from './Category.model';
import type { InventoryModel } from './Inventory.model';
import { stockLimitMask, stockMask } from './prices';
import { imageUpload, productDG, productDisplayGroups, refreshInventories, whenOn } from './product-form';
import type { ProductModel } from './Product.model';
import type { ProductMediaModel } from './ProductMedia.model';
import type { ProductOptionsModel } from './ProductOptions.model';
import type { ProductTagModel } from './ProductTag.model';
import type { ProductTypeModel } from './ProductType.model';
import { RemoteProductModel } from './RemoteProduct.model';

/** The attributes of a product. Those with `ExtraOptions` have a field in the back office's form. */
export abstract class ProductFields extends AbstractModel {
  static override readonly formSections = productDisplayGroups;

  @Attribute() override id!: string;
  @Attribute() highlighted?: string;

  @ExtraOptions({
    type: 'text',
    label: 'select',
    displayGroup: productDG.general,
    required: true,
    display: false,
    conditionalValue: { var: 'product_type.product_class' },
  })
  @Attribute()
  product_class?: `${ProductClasses}`;

  @ExtraOptions({
    type: 'ngSelect',
    formType: 'group',
    label: 'Type',
    wrapper_class: 'col-12',
    displayGroup: productDG.type,
    required: true,
    model: 'ProductType',
    placeholder: 'Select the Product Type',
    options_include: 'data',
  })
  @BelongsTo()
  product_type?: ProductTypeModel | null;

  @ExtraOptions({
    type: 'switch',
    label: 'Active',
    wrapper_class: 'col-2',
    displayGroup: productDG.general,
    value: true,
  })
  @Attribute()
  is_active?: boolean;

  @ExtraOptions({
    type: 'text',
    label: 'SKU',
    wrapper_class: 'col-5',
    displayGroup: productDG.general,
    required: true,
    conditionalValue: { slugfy: [{ var: 'sku' }] },
  })
  @Attribute()
  sku!: string;

  @ExtraOptions({
    type: 'select',
    label: 'Visibility',
    wrapper_class: 'col-5',
    displayGroup: productDG.general,
    required: true,
    options: [
      { id: 'not_visible', name: 'Not Visible' },
      { id: 'catalog', name: 'Catalog Only' },
      { id: 'search', name: 'Search Only' },
      { id: 'all', name: 'Visible in all' },
    ],
  })
  @Attribute()
  visibility?: string;

  @ExtraOptions({
    type: 'text',
    label: 'Name',
    wrapper_class: 'col-12',
    displayGroup: productDG.general,
    required: true,
  })
  @Attribute()
  name!: string;

  @ExtraOptions({
    type: 'text',
    label: 'List',
    wrapper_class: 'col-6',
    displayGroup: productDG.pricing,
    mask: MONEY_MASK,
  })
  @Attribute()
  pricing_list?: string | null;

  @ExtraOptions({
    type: 'text',
    label: 'Sale',
    wrapper_class: 'col-6',
    displayGroup: productDG.pricing,
    mask: MONEY_MASK,
    nullable: true,
  })
  @Attribute()
  pricing_sale?: string | null;

  /** HTML. */
  @ExtraOptions({
    type: 'codeEditor',
    label: 'Description',
    wrapper_class: 'col-12',
    displayGroup: productDG.general,
    element_class: 'small',
  })
  @Attribute()
  description?: string;

  @ExtraOptions({
    type: 'text',
    inputType: 'number',
    mask: POSITION_MASK,
    label: 'Relevancia do Produto',
    wrapper_class: 'col-6',
    displayGroup: productDG.general,
  })
  @Attribute()
  position?: number;

  @ExtraOptions({
    type: 'switch',
    label: 'Track inventory',
    wrapper_class: 'col-4',
    displayGroup: productDG.stock,
    value: false,
  })
  @Attribute()
  track_inventory?: boolean;

  /** The values of the attributes that the product's type defines, by their codes. */
  @ExtraOptions({
    type: 'formGroup',
    formType: 'group',
    displayGroup: productDG.attributes,
    model: 'ProductType',
    copyOptions: { name: 'product_type', field: 'data' },
  })
  @Attribute()
  data?: Record<string, unknown> | null;

  @ExtraOptions({
    type: 'text',
    inputType: 'number',
    mask: stockMask,
    label: 'Quantity',
    wrapper_class: 'col-4',
    displayGroup: productDG.stock,
    conditional: whenOn('track_inventory'),
  })
  @Attribute()
  quantity?: number;

  @ExtraOptions({
    type: 'switch',
    label: 'Shippable',
    wrapper_class: 'col-12',
    displayGroup: productDG.shipping,
    value: false,
  })
  @Attribute()
  shippable?: boolean;

  /** In kilograms. For a product sold by weight, the weight of one portion or piece. */
  @ExtraOptions({
    type: 'text',
    inputType: 'text',
    label: 'Weight',
    wrapper_class: 'col-3',
    mask: MEASURE_MASK,
    displayGroup: productDG.shipping,
    conditional: whenOn('shippable'),
  })
  @Attribute()
  weight?: string | null;

  @ExtraOptions({
    type: 'text',
    inputType: 'text',
    label: 'Width',
    wrapper_class: 'col-3',
    mask: MEASURE_MASK,
    displayGroup: productDG.shipping,
    conditional: whenOn('shippable'),
  })
  @Attribute()
  shipping_width?: string;

  @ExtraOptions({
    type: 'text',
    inputType: 'text',
    label: 'Height',
    wrapper_class: 'col-3',
    mask: MEASURE_MASK,
    displayGroup: productDG.shipping,
    conditional: whenOn('shippable'),
  })
  @Attribute()
  shipping_height?: string;

  @ExtraOptions({
    type: 'text',
    inputType: 'text',
    label: 'Depth',
    wrapper_class: 'col-3',
    mask: MEASURE_MASK,
    displayGroup: productDG.shipping,
    conditional: whenOn('shippable'),
  })
  @Attribute()
  shipping_depth?: string;

  @Attribute() quantity_allocated?: string;

  @ExtraOptions({
    type: 'text',
    inputType: 'number',
    label: 'Cost',
    wrapper_class: 'col-6',
    displayGroup: productDG.pricing,
    mask: MONEY_MASK,
    nullable: true,
  })
  @Attribute()
  cost?: number | null;

  /** The id of the product in the shop's ERP system. */
  @ExtraOptions({
    type: 'ngSelect',
    label: 'Produto ERP',
    wrapper_class: 'col-6',
    displayGroup: productDG.general,
    model: RemoteProductModel,
    nullable: true,
  })
  @Attribute()
  internal_product_code?: string | null;

  @Attribute() disabled?: boolean;
  @Attribute() price?: number | null;
  @Attribute() kilogram_price?: number | null;
  @Attribute() base_price?: number | null;

  @ExtraOptions({
    type: 'relationship_checkbox',
    formType: 'array',
    label: 'Product Addons',
    displayGroup: productDG.addons,
    model: 'Product',
    options: { product_class: ProductClasses.addon },
  })
  @HasMany()
  addons?: ProductModel[];

  @ExtraOptions({
    type: 'ngSelect',
    formType: 'group',
    label: 'Options',
    wrapper_class: 'col-12',
    displayGroup: productDG.options,
    required: true,
    model: 'ProductOptions',
    placeholder: 'Select the options lists',
  })
  @BelongsTo()
  options?: ProductOptionsModel | null;

  @ExtraOptions({
    type: 'files',
    formType: 'array',
    displayGroup: productDG.media,
    model: 'ProductMedia',
    options: imageUpload,
  })
  @HasMany()
  images?: ProductMediaModel[];

  /** The club price. If it is below the list price, customers pay it even if `pricing_sale` is lower. */
  @ExtraOptions({
    type: 'text',
    label: 'Exclusive Price (priority on app)',
    wrapper_class: 'col-6',
    displayGroup: productDG.pricing,
    mask: MONEY_MASK,
    nullable: true,
  })
  @Attribute()
  exclusive_pricing_sale?: string | null;

  @Attribute() is_in_promotion?: boolean;
  @Attribute() is_in_exclusive_promotion?: boolean;
  /** Whether the customer has to choose one of the options. */
  @Attribute() option_required?: boolean;
  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;
  /** Set by the app from the signed-in customer's favourites. The server doesn't send it. */
  @Attribute() is_favorite?: boolean;

  @ExtraOptions({
    type: 'text',
    inputType: 'number',
    label: 'Min Stock',
    wrapper_class: 'col-4',
    displayGroup: productDG.stock,
    mask: stockLimitMask,
  })
  @Attribute()
  min_stock?: number;

  @ExtraOptions({
    type: 'switch',
    label: 'Variable Weight',
    wrapper_class: 'col-6',
    displayGroup: productDG.shipping,
    value: false,
  })
  @Attribute()
  variable_weight?: boolean;

  @ExtraOptions({
    type: 'select',
    label: 'Unit Type',
    wrapper_class: 'col-6',
    displayGroup: productDG.shipping,
    options: [
      { id: 'regular', name: 'Regular' },
      { id: 'by_weight', name: 'By Weight' },
      { id: 'weight_by_unit', name: 'Weight by Unit' },
    ],
    conditional: whenOn('variable_weight'),
  })
  @Attribute()
  unit_type?: string | null;

  @ExtraOptions({
    type: 'switch',
    label: 'Hide Customer Notes',
    wrapper_class: 'col-6',
    displayGroup: productDG.shipping,
    value: false,
    conditional: whenOn('variable_weight'),
  })
  @Attribute()
  hide_customer_notes?: boolean;

  @Attribute() first_image?: string | null;
  @Attribute() first_image_alt?: string | null;
  @Attribute() extra_attributes?: { name: string; value: string }[] | null;

  @HasMany() categories?: CategoryModel[];

  @ExtraOptions({
    type: 'formArray',
    formType: 'array',
    label: 'Inventários',
    displayGroup: productDG.inventory,
    model: 'Inventory',
    options: { product__id: '#id#' },
    scaffold_url: 'store/catalog/inventory',
  })
  @HasMany()
  inventory?: InventoryModel[];

  @ExtraOptions({
    type: 'relationship_checkbox',
    formType: 'array',
    label: 'Product Tags',
    displayGroup: productDG.tags,
    model: 'ProductTag',
  })
  @HasMany()
  tags?: ProductTagModel[];

  /** A button of the form. Not an attribute, so that saves do not contain it. */
  @ExtraOptions({
    type: 'buttonAdmin',
    label: 'Atualizar/Criar Inventários',
    displayGroup: productDG.options,
    element_class: 'btn problem-btn-header btn-info mb-2',
    options: { form_type: 'button', handler: refreshInventories },
  })
  inventory_button?: unknown;

  @ExtraOptions({
    type: 'switch',
    label: 'Plano para clientes com restrições',
    wrapper_class: 'col-12',
    displayGroup: productDG.options,
    value: false,
  })
  @Attribute()
  restricted_customers?: boolean;
}
