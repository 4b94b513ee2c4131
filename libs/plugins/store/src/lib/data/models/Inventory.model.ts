import { AbstractModel, Attribute, BelongsTo, date, type SmartTableOptions } from '@qov/core/data';
import { ExtraOptions, MONEY_MASK } from '@qov/core/decorator';
import { discountPrice, fullPrice, stockLimitMask, stockMask, type Price } from './prices';
import type { ProductModel } from './Product.model';
import type { WarehouseModel } from './Warehouse.model';

const column = (title: string) => ({ title, type: 'text', filter: false as const, sort: false });

/** Stock and prices of one product in one store. */
export class InventoryModel extends AbstractModel {
  static override readonly type = 'Inventory';
  static override readonly endpoint = 'store/inventory';
  static override readonly include = 'warehouse,product';
  static override readonly smartTableOptions: SmartTableOptions = {
    actions: { add: false, edit: true, delete: false },
    hideSubHeader: true,
    columns: {
      id: column('ID'),
      warehouse_name: column('Loja'),
      max_quantity_per_sale: column('Qtd máx. venda'),
      quantity: column('Quantidade'),
      min_stock: column('Estoque Mínimo'),
      pricing_list: column('Preço Lista'),
      pricing_sale: column('Preço Promoção'),
      exclusive_pricing_sale: column('Preço Especial'),
      updated: {
        ...column('Atualizado'),
        valuePrepareFunction: (updated) => (updated ? new Date(updated as string).toLocaleString() : ''),
      },
    },
  };

  @ExtraOptions({ type: 'text', inputType: 'number', label: 'ID', wrapper_class: 'col-4', disabled: true })
  @Attribute()
  override id!: string;

  @Attribute() product_id?: string;

  @ExtraOptions({ type: 'switch', label: 'Ativo', wrapper_class: 'col-4', value: false, disabled: true })
  @Attribute()
  is_active?: boolean;

  @ExtraOptions({ type: 'switch', label: 'Disponível', wrapper_class: 'col-4', value: false, disabled: true })
  @Attribute()
  is_available?: boolean;

  @BelongsTo() warehouse?: WarehouseModel | null;
  @BelongsTo() product?: ProductModel | null;

  @ExtraOptions({ type: 'text', label: 'Produto', wrapper_class: 'col-12', disabled: true })
  @Attribute()
  product_name?: string;

  @ExtraOptions({ type: 'text', label: 'Loja', wrapper_class: 'col-12', disabled: true })
  @Attribute()
  warehouse_name?: string;

  @ExtraOptions({ type: 'text', label: 'Atualização', wrapper_class: 'col-12', disabled: true })
  @Attribute(date)
  updated?: Date;

  /** In kilograms for weighed products, like the stock; 0 or nothing sets no limit. */
  @ExtraOptions({
    type: 'text',
    inputType: 'number',
    mask: stockLimitMask,
    label: 'Quantidade máxima por venda',
    wrapper_class: 'col-4',
  })
  @Attribute()
  max_quantity_per_sale?: number | null;

  @ExtraOptions({
    type: 'text',
    inputType: 'number',
    mask: stockMask,
    label: 'Quantidade',
    wrapper_class: 'col-4',
  })
  @Attribute()
  quantity?: number;

  @Attribute(date) created?: Date;

  @ExtraOptions({
    type: 'text',
    inputType: 'number',
    mask: stockLimitMask,
    label: 'Estoque mínimo',
    wrapper_class: 'col-4',
  })
  @Attribute()
  min_stock?: number;

  @ExtraOptions({
    type: 'text',
    inputType: 'number',
    mask: MONEY_MASK,
    label: 'Preço Lista',
    wrapper_class: 'col-4',
  })
  @Attribute()
  pricing_list?: string | null;

  @ExtraOptions({
    type: 'text',
    inputType: 'number',
    mask: MONEY_MASK,
    label: 'Preço Promocional',
    wrapper_class: 'col-4',
  })
  @Attribute()
  pricing_sale?: string | null;

  @ExtraOptions({
    type: 'text',
    inputType: 'number',
    mask: MONEY_MASK,
    label: 'Quantidade Exclusivo (prioridade no app)',
    wrapper_class: 'col-4',
  })
  @Attribute()
  exclusive_pricing_sale?: string | null;

  @Attribute() get_pricing_list?: string | null;
  @Attribute() get_pricing_sale?: string | null;
  @Attribute() get_exclusive_pricing_sale?: string | null;
  @Attribute() price?: number | null;
  @Attribute() kilogram_price?: number | null;
  @Attribute() base_price?: number | null;

  /** The product's. The form has it for the masks of the stock and its limits. */
  @ExtraOptions({ type: 'text', display: false })
  @Attribute()
  unit_type?: string | null;

  /** The price to strike through when it is higher than the current one. */
  getFullPrice(): Price {
    return fullPrice(this, this.get_pricing_list, this.get_exclusive_pricing_sale);
  }

  // This app doesn't use the members below.

  /** The current price: of a kilogram for weighed products, else of one unit. */
  getDiscountPrice(): Price {
    return discountPrice(this);
  }
}
