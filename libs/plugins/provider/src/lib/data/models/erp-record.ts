import { AbstractModel } from '@qov/core/data';

/** A record of the ERP. One of its own values is its key. */
export abstract class ErpRecordModel extends AbstractModel {
  static override readonly isReadOnly = true;

  protected abstract get key(): string;

  override get pk(): string {
    return this.key;
  }
  override set pk(_key: unknown) {
    // The key can't be set: it comes from the ERP.
  }
}
