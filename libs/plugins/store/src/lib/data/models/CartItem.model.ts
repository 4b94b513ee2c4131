import { AbstractModel, Attribute, BelongsTo, date } from '@qov/core/data';
import type { CartModel } from './Cart.model';
import type { ProductModel } from './Product.model';

/** One product of a cart; without a product, a discount that the server added. */
export class CartItemModel extends AbstractModel {
  static override readonly type: string = 'CartItem';
  static override readonly endpoint: string = 'store/cart-item';
  static override readonly include: string | null = 'cart,product';

  @Attribute() override id!: string;
  @BelongsTo() cart?: CartModel | null;
  @BelongsTo() product?: ProductModel | null;
  @Attribute() quantity!: number;
  /** Holds the `name` of a discount. */
  @Attribute() data?: { name?: string; [key: string]: unknown } | null;
  @Attribute() base_price?: number;
  @Attribute() price!: number;
  @Attribute() discount?: number;
  @Attribute() total!: number;
  @Attribute() total_without_discount?: number;
  @Attribute() is_shipping_required?: boolean;
  @Attribute() name!: string;
  @Attribute() sku?: string;
  @Attribute() unit_type?: string;
  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;
  /** The text of the chosen option, the customer's own words, or both with "|" between them. */
  @Attribute() customer_notes?: string | null;

  override toString(): string {
    return String(this.id);
  }

  // This app doesn't use the members below.

  static readonly BASE_FIELDS = 'id,name,unit_type';
  static readonly ALL_ATTRIBUTES =
    'id,quantity,data,base_price,price,discount,total,is_shipping_required,name,sku,unit_type,created,updated,customer_notes';

  getTotal(): number {
    return Number(this.total);
  }
}
