import type { SmartTableOptions } from '@qov/core/data';

/** How the back office lists the blocks of one `block_class`. */
export const blockList = (block_class: string): SmartTableOptions => ({
  columns: {
    id: { title: 'ID', type: 'text' },
    title: { title: 'Title', type: 'text' },
    slug: { title: 'Code', type: 'text' },
  },
  filters: { block_class },
});
