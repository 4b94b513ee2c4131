/*
 * Represents products under the `integrator/remote_product` endpoint, with plain attributes and no
 * form inputs.
 */
import { AbstractModel, Attribute } from '@qov/core/data';

/** A product in the shop's ERP system. */
export class RemoteProductModel extends AbstractModel {
  static override readonly type = 'RemoteProductViewSet';
  static override readonly endpoint = 'integrator/remote_product';

  @Attribute() override id!: string;
  @Attribute() code!: string;
  @Attribute() name!: string;

  override toString(): string {
    // A missing code is passed on as it is, so no empty `(ID: )` gets built.
    return this.textFrom(this.name, this.code && `(ID: ${this.code})`);
  }
}
