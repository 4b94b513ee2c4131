import { Attribute } from '@qov/core/data';
import { ExtraOptions } from '@qov/core/decorator';
import { blockList } from './block-list';
import { BlockModel } from './Block.model';

/** A block that stands as the layout of pages. */
export class BlockLayoutModel extends BlockModel {
  static override readonly smartTableOptions = blockList('layout');

  @ExtraOptions({ type: 'hidden', value: 'layout', required: true })
  @Attribute()
  override block_class?: BlockModel['block_class'];
}
