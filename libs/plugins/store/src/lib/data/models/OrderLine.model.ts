import { AbstractModel, Attribute, BelongsTo, date, pathSegment } from '@qov/core/data';
import type { Observable } from 'rxjs';
import type { OrderModel } from './Order.model';
import type { ProductModel } from './Product.model';

/** The values of the picking marks: numbers, as the server sends them, never booleans. */
export type Flag = 0 | 1;

/** One product of an order with the result of its picking; without a `product_id`, a discount. */
export class OrderLineModel extends AbstractModel {
  static override readonly type: string = 'OrderLine';
  static override readonly endpoint: string = 'store/order-line';

  @Attribute() override id!: string;
  @Attribute() product_name!: string;
  @Attribute() product_sku!: string;
  @Attribute() is_shipping_required?: boolean;
  /** The ordered pieces; for a product sold by weight, portions of the product's `weight`. */
  @Attribute() quantity!: number;
  /** The picked quantity: kilograms of weighed products, pieces of all others. */
  @Attribute() quantity_fulfilled!: number;
  @Attribute() unit_cost?: number;
  @Attribute() unit_base_price?: number;
  @Attribute() unit_price!: number;
  @Attribute() tax_rate?: number;
  @Attribute() total!: number;
  @Attribute() total_fullfilled!: number;
  @BelongsTo() order?: OrderModel | null;
  /** As it is today; missing if the shop has deleted it. */
  @BelongsTo() product?: ProductModel | null;
  @Attribute() not_found!: Flag;
  @Attribute() cancelled!: Flag;
  @Attribute() collected!: Flag;
  @Attribute() replaced!: Flag;
  /** The id of the line that this one replaces. */
  @Attribute() replaces?: string | null;
  @Attribute() total_weight?: string | null;
  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;
  @Attribute() customer_notes?: string | null;
  @Attribute() collector_notes?: string | null;
  @Attribute() categories?: { id: string | number; name: string }[] | null;
  @Attribute() product_id?: string | null;
  @Attribute() product_weight?: string | null;
  @Attribute() product_unit_type?: string | null;
  @Attribute() data?: Record<string, unknown> | null;

  /** The unit and weight by which the customer bought the product, whatever the shop has made of it since. */
  get sold(): Pick<ProductModel, 'unit_type' | 'weight'> {
    return {
      unit_type: this.product_unit_type ?? this.product?.unit_type,
      weight: this.product_weight ?? this.product?.weight,
    };
  }

  // This app doesn't use the members below.

  getTotal(): number {
    return this.total;
  }

  getTotalFulfilled(): number {
    return this.total_fullfilled;
  }

  /** Cancels this line at the server. */
  cancel(): Observable<this> {
    return this.save(null, null, this.actionPath('cancel'));
  }

  /** Creates the given line in place of this one. */
  replace(newOrderLine: OrderLineModel): Observable<OrderLineModel> {
    return newOrderLine.save(null, null, this.actionPath('replace'));
  }

  private actionPath(action: string): string {
    return `api/store/order-line/${pathSegment(this.id)}/${action}/`;
  }
}
