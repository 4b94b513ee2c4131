import { BelongsTo } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import type { MediaModel } from '@qov/core/media';
import { CoverageKindModel } from './Coverage.model';

const kmz = inputs();

/** A map file, on which the served areas are drawn. */
export class KmzModel extends CoverageKindModel {
  static override readonly type = 'Kmz';

  @kmz.image('Selecione arquivo Kmz', 'Media') @BelongsTo() kmz_file?: MediaModel | null;
}
