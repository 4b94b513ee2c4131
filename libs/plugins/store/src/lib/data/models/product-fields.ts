import { AbstractModel, Attribute, BelongsTo, date, HasMany } from '@qov/core/data';
import { ExtraOptions, inputs } from '@qov/core/decorator';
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

const general = inputs({ displayGroup: productDG.general });
const pricing = inputs({ displayGroup: productDG.pricing, wrapper_class: 'col-6' });
const shipping = inputs({ displayGroup: productDG.shipping });
/**
 * Shared by weight, width, height and depth, which appear only while `shippable` is on. The rule
 * finds that switch by its name as a string, so a rename of the property must be repeated here.
 */
const size = inputs({
  displayGroup: productDG.shipping,
  wrapper_class: 'col-3',
  inputType: 'text',
  conditional: whenOn('shippable'),
});
const stock = inputs({ displayGroup: productDG.stock, wrapper_class: 'col-4' });
const options = inputs({ displayGroup: productDG.options });
/**
 * These helpers have no default section, so each field that uses them must name its own
 * `displayGroup`.
 */
const { relationship, rows, ticks } = inputs();

/** The attributes of a product. Those with an input have a field in the back office's form. */
export abstract class ProductFields extends AbstractModel {
  /**
   * Sections are matched by name: a field whose `displayGroup` is not among these groups has no
   * place in the form.
   */
  static override readonly formSections = productDisplayGroups;

  @Attribute() override id!: string;
  @Attribute() highlighted?: string;

  /**
   * Not displayed, but filled from the chosen type. The form's layout depends on it: add-ons lose
   * the sections for inventory, add-ons and tags, and only variants get the one for variants.
   */
  @general.text('select', {
    required: true,
    display: false,
    conditionalValue: { var: 'product_type.product_class' },
  })
  @Attribute()
  product_class?: `${ProductClasses}`;

  /**
   * Stands alone in the form until a type is chosen; then its section gives way to the others. The
   * choices are requested with their `data` because the field `data` below copies its options from
   * there.
   */
  @relationship('Type', 'ProductType', {
    wrapper_class: 'col-12',
    displayGroup: productDG.type,
    required: true,
    placeholder: 'Select the Product Type',
    options_include: 'data',
  })
  @BelongsTo()
  product_type?: ProductTypeModel | null;

  @general.flag('Active', { wrapper_class: 'col-2', value: true }) @Attribute() is_active?: boolean;

  /**
   * The rule reads the very field it fills, so the SKU that staff type is itself passed through
   * `slugfy`.
   */
  @general.text('SKU', {
    wrapper_class: 'col-5',
    required: true,
    conditionalValue: { slugfy: [{ var: 'sku' }] },
  })
  @Attribute()
  sku!: string;

  @general.choice(
    'Visibility',
    { not_visible: 'Not Visible', catalog: 'Catalog Only', search: 'Search Only', all: 'Visible in all' },
    { wrapper_class: 'col-5', required: true },
  )
  @Attribute()
  visibility?: string;

  @general.text('Name', { wrapper_class: 'col-12', required: true }) @Attribute() name!: string;
  @pricing.money('List') @Attribute() pricing_list?: string | null;
  /**
   * Any non-empty value marks a discount for `fullPrice`. With a list price of 20.00, a sale price
   * of 15.00 and both `price` and `base_price` at 15, it returns 20.
   */
  @pricing.money('Sale', { nullable: true }) @Attribute() pricing_sale?: string | null;

  /** HTML. */
  @general.code('Description', { wrapper_class: 'col-12', element_class: 'small' })
  @Attribute()
  description?: string;

  @general.position('Relevancia do Produto', { wrapper_class: 'col-6' }) @Attribute() position?: number;

  @stock.flag('Track inventory', { value: false }) @Attribute() track_inventory?: boolean;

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

  /**
   * The mask is passed as a function, since it depends on the product's `unit_type`: kilograms for
   * goods limited by weight, else pieces. Unlike the mask of `min_stock`, it accepts negative
   * numbers.
   */
  @stock.number('Quantity', { mask: stockMask, conditional: whenOn('track_inventory') })
  @Attribute()
  quantity?: number;

  @shipping.flag('Shippable', { wrapper_class: 'col-12', value: false }) @Attribute() shippable?: boolean;

  /** In kilograms. For a product sold by weight, the weight of one portion or piece. */
  @size.measure('Weight') @Attribute() weight?: string | null;
  @size.measure('Width') @Attribute() shipping_width?: string;
  @size.measure('Height') @Attribute() shipping_height?: string;
  @size.measure('Depth') @Attribute() shipping_depth?: string;

  /**
   * Typed as a string, unlike `quantity`, so convert it before calculating with both.
   */
  @Attribute() quantity_allocated?: string;

  /**
   * A number, unlike the list, sale and club prices, which are strings.
   */
  @pricing.money('Cost', { inputType: 'number', nullable: true }) @Attribute() cost?: number | null;

  /** The id of the product in the shop's ERP system. */
  @general.input('ngSelect', 'Produto ERP', {
    wrapper_class: 'col-6',
    model: RemoteProductModel,
    nullable: true,
  })
  @Attribute()
  internal_product_code?: string | null;

  @Attribute() disabled?: boolean;
  /**
   * This price and the two below have no input. `discountPrice` takes `kilogram_price` for goods
   * priced by the kilo and `price` otherwise. `fullPrice` returns `base_price` as soon as it
   * differs from `price`: with 8 and 10, the full price is 10.
   */
  @Attribute() price?: number | null;
  @Attribute() kilogram_price?: number | null;
  @Attribute() base_price?: number | null;

  /**
   * Offers only products of the class `addon`. As the section is hidden for add-ons themselves,
   * the form cannot give an add-on its own add-ons.
   */
  @ticks('Product Addons', 'Product', {
    displayGroup: productDG.addons,
    options: { product_class: ProductClasses.addon },
  })
  @HasMany()
  addons?: ProductModel[];

  @options.relationship('Options', 'ProductOptions', {
    wrapper_class: 'col-12',
    required: true,
    placeholder: 'Select the options lists',
  })
  @BelongsTo()
  options?: ProductOptionsModel | null;

  /**
   * New uploads are placed after the highest known position. With two pictures at positions 1 and
   * 5, an upload with index 1 gets 1 + max(2, 1, 5) = 6.
   */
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
  @pricing.money('Exclusive Price (priority on app)', { nullable: true })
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

  @stock.number('Min Stock', { mask: stockLimitMask }) @Attribute() min_stock?: number;

  /**
   * While this is off, the form hides both `unit_type` and `hide_customer_notes`.
   */
  @shipping.flag('Variable Weight', { wrapper_class: 'col-6', value: false })
  @Attribute()
  variable_weight?: boolean;

  /**
   * The masks of `quantity` and `min_stock` follow this value, so changing it changes whether
   * their numbers mean kilograms or pieces.
   */
  @shipping.choice(
    'Unit Type',
    { regular: 'Regular', by_weight: 'By Weight', weight_by_unit: 'Weight by Unit' },
    { wrapper_class: 'col-6', conditional: whenOn('variable_weight') },
  )
  @Attribute()
  unit_type?: string | null;

  @shipping.flag('Hide Customer Notes', {
    wrapper_class: 'col-6',
    value: false,
    conditional: whenOn('variable_weight'),
  })
  @Attribute()
  hide_customer_notes?: boolean;

  @Attribute() first_image?: string | null;
  @Attribute() first_image_alt?: string | null;
  @Attribute() extra_attributes?: { name: string; value: string }[] | null;

  @HasMany() categories?: CategoryModel[];

  /**
   * Lists the inventories filtered by `product__id`. The button below asks the server to create or
   * update them, but its success message can come before the new rows exist.
   */
  @rows('Inventários', 'Inventory', {
    displayGroup: productDG.inventory,
    options: { product__id: '#id#' },
    scaffold_url: 'store/catalog/inventory',
  })
  @HasMany()
  inventory?: InventoryModel[];

  @ticks('Product Tags', 'ProductTag', { displayGroup: productDG.tags }) @HasMany() tags?: ProductTagModel[];

  /** A button of the form. Not an attribute, so that saves do not contain it. */
  @options.input('buttonAdmin', 'Atualizar/Criar Inventários', {
    element_class: 'btn problem-btn-header btn-info mb-2',
    // A product that the server doesn't know yet has no inventories.
    conditional: { var: 'id' },
    options: { form_type: 'button', handler: refreshInventories },
  })
  inventory_button?: unknown;

  @options.flag('Plano para clientes com restrições', { wrapper_class: 'col-12', value: false })
  @Attribute()
  restricted_customers?: boolean;
}
