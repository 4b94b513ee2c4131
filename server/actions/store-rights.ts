import type { Call, Entry, Extension, TypeRules } from '../extension.ts';

/** Everybody may look at the shelves; only staff fills them. */
const open: TypeRules = { rights: { list: 'anyone', read: 'anyone' } };

export const STORE_RIGHTS: Extension = {
  types: {
    // The page of a product shows its table of details without asking for it.
    Product: { ...open, staffOnly: ['cost'], always: ['extra_attributes'] },
    ProductCategory: {
      ...open,
      computed: {
        background_image_url: fileOf('background_image'),
        icon_url: fileOf('icon'),
        banner_url: fileOf('banner'),
      },
    },
    ProductTag: open,
    ProductOptions: open,
    Option: open,
    OptionsLink: open,
    ProductAddonLink: open,
    Inventory: { ...open, staffOnly: ['sold'] },
    Warehouse: open,
    ProductFavorite: {
      owner: 'user',
      rights: { list: 'owner', read: 'owner', create: 'signed in', change: 'owner', remove: 'owner' },
    },
  },
};

/** The screens read a picture's address from the record itself. */
function fileOf(link: string) {
  return (row: Entry, { world }: Call) => world.get('Media', row[link])?.['file_url'] ?? '';
}
