import { AbstractModel } from '@qov/core/data';

/** Rows of a place's form: they are known by the record behind each, never by a key. */
export abstract class KeylessModel extends AbstractModel {
  override get pk(): string {
    return null!;
  }
  override set pk(_key: unknown) {
    // Forms write back every member that they hold.
  }
}
