import { listOf } from '@qov/core/data';

/** How the back office lists the blocks of one `block_class`. */
export const blockList = (block_class: string) =>
  listOf({ id: 'ID', title: 'Title', slug: 'Code' }, { filters: { block_class } });
