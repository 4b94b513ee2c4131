import { AbstractModel } from '@qov/core/data';

/** A record of the ERP that is known there by a value of its own. */
export abstract class ErpRecordModel extends AbstractModel {
  static override readonly isReadOnly = true;

  protected abstract get key(): string;

  override get pk(): string {
    return this.key;
  }
  override set pk(_key: unknown) {
    // The ERP alone gives keys.
  }
}
