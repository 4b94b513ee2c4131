import { Attribute } from '@qov/core/data';
import { ExtraOptions } from '@qov/core/decorator';
import { blockList } from './block-list';
import { BlockModel } from './Block.model';

/** A block that stands as the header of pages. */
export class BlockHeaderModel extends BlockModel {
  static override readonly smartTableOptions = blockList('header');

  @ExtraOptions({ type: 'hidden', value: 'header', required: true })
  @Attribute()
  override block_class?: BlockModel['block_class'];
}
