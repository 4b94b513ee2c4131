import { AbstractModel, Attribute, BelongsTo, date, listOf } from '@qov/core/data';
import { ExtraOptions, inputs } from '@qov/core/decorator';
import { discountPrice, fullPrice, stockLimitMask, stockMask, type Price } from './prices';
import type { ProductModel } from './Product.model';
import type { WarehouseModel } from './Warehouse.model';

const shown = inputs({ wrapper_class: 'col-12', disabled: true });
const amount = inputs({ wrapper_class: 'col-4', inputType: 'number' });

const column = (title: string) => ({ title, filter: false as const, sort: false });

/** Stock and prices of one product in one store. */
export class InventoryModel extends AbstractModel {
  static override readonly type = 'Inventory';
  static override readonly endpoint = 'store/inventory';
  static override readonly include = 'warehouse,product';
  static override readonly smartTableOptions = listOf(
    {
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
    { actions: { add: false, edit: true, delete: false }, hideSubHeader: true },
  );

  @shown.number('ID', { wrapper_class: 'col-4' }) @Attribute() override id!: string;

  @Attribute() product_id?: string;

  @shown.flag('Ativo', { wrapper_class: 'col-4', value: false }) @Attribute() is_active?: boolean;
  @shown.flag('Disponível', { wrapper_class: 'col-4', value: false }) @Attribute() is_available?: boolean;

  @BelongsTo() warehouse?: WarehouseModel | null;
  @BelongsTo() product?: ProductModel | null;

  @shown.text('Produto') @Attribute() product_name?: string;
  @shown.text('Loja') @Attribute() warehouse_name?: string;
  @shown.text('Atualização') @Attribute(date) updated?: Date;

  /** In kilograms for weighed products, like the stock; 0 or nothing sets no limit. */
  @amount.text('Quantidade máxima por venda', { mask: stockLimitMask })
  @Attribute()
  max_quantity_per_sale?: number | null;

  @amount.text('Quantidade', { mask: stockMask }) @Attribute() quantity?: number;

  @Attribute(date) created?: Date;

  @amount.text('Estoque mínimo', { mask: stockLimitMask }) @Attribute() min_stock?: number;
  @amount.money('Preço Lista') @Attribute() pricing_list?: string | null;
  @amount.money('Preço Promocional') @Attribute() pricing_sale?: string | null;

  @amount.money('Quantidade Exclusivo (prioridade no app)')
  @Attribute()
  exclusive_pricing_sale?: string | null;

  @Attribute() get_pricing_list?: string | null;
  @Attribute() get_pricing_sale?: string | null;
  @Attribute() get_exclusive_pricing_sale?: string | null;
  @Attribute() price?: number | null;
  @Attribute() kilogram_price?: number | null;
  @Attribute() base_price?: number | null;

  /** The product's. The form has it for the masks of the stock and its limits. */
  @ExtraOptions({ type: 'text', display: false }) @Attribute() unit_type?: string | null;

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
