import { Attribute } from '@qov/core/data';
import { ExtraOptions } from '@qov/core/decorator';
import { blockList } from './block-list';
import { BlockModel } from './Block.model';

/** A block that stands as the footer of pages. */
export class BlockFooterModel extends BlockModel {
  static override readonly smartTableOptions = blockList('footer');

  @ExtraOptions({ type: 'hidden', value: 'footer', required: true })
  @Attribute()
  override block_class?: BlockModel['block_class'];
}
