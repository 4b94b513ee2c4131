import type { SmartTableOptions } from '@qov/core/data';

/** The list of the blocks of one kind. */
export const blockList = (block_class: string): SmartTableOptions => ({
  columns: {
    id: { title: 'ID', type: 'text' },
    title: { title: 'Title', type: 'text' },
    slug: { title: 'Code', type: 'text' },
  },
  filters: { block_class },
});
