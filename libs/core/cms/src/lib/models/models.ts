import type { ModelClass } from '@qov/core/data';
import { BlockModel } from './Block.model';
import { MenuModel } from './Menu.model';
import { MenuItemModel } from './MenuItem.model';
import { PageModel } from './Page.model';
import { PageCategoryModel } from './PageCategory.model';
import { PageMobileModel } from './PageMobile.model';
import { PagePostModel } from './PagePost.model';
import { PageStaticModel } from './PageStatic.model';

/** The models of this library by record type. The server sends all pages as "Page": see `PageModel.ownTypeOf`. */
export const CMS_MODELS: Record<string, ModelClass> = {
  Page: PageModel,
  PageCategory: PageCategoryModel,
  PageStatic: PageStaticModel,
  PageMobile: PageMobileModel,
  PagePost: PagePostModel,
  Block: BlockModel,
  MenuItem: MenuItemModel,
  Menu: MenuModel,
};
