import { AbstractModel } from '@qov/core/data';

/** A record without a key (`pk`). The forms of places tell such rows apart by the record itself. */
export abstract class KeylessModel extends AbstractModel {
  override get pk(): string {
    return null!;
  }
  override set pk(_key: unknown) {
    // Ignored, because forms write back every value that they hold.
  }
}
