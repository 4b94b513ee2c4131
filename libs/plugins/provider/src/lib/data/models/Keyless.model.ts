import { AbstractModel } from '@qov/core/data';

/** A record without a key (`pk`). The table of a form tells its rows apart by the record itself. */
export abstract class KeylessModel extends AbstractModel {
  override get pk(): string {
    return null!;
  }
  override set pk(_key: unknown) {
    // Ignored, because forms write back every value that they hold.
  }
}
