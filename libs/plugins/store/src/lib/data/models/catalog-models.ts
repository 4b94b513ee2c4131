import type { ModelClass } from '@qov/core/data';
import { CatalogRuleModel } from './CatalogRule.model';
import { CategoryModel } from './Category.model';
import { InventoryModel } from './Inventory.model';
import { OptionModel } from './Option.model';
import { OptionsLinkModel } from './OptionsLink.model';
import { ProductModel } from './Product.model';
import { ProductAddonLinkModel } from './ProductAddonLink.model';
import { ProductAttributeModel } from './ProductAttribute.model';
import { ProductAttributeOptionModel } from './ProductAttributeOption.model';
import { ProductAutocompleteSearchViewSet } from './ProductAutocompleteSearch.model';
import { ProductFavoriteModel } from './ProductFavorite.model';
import { ProductMediaModel } from './ProductMedia.model';
import { ProductOptionsModel } from './ProductOptions.model';
import { ProductTagModel } from './ProductTag.model';
import { ProductTypeModel } from './ProductType.model';
import { WarehouseModel } from './Warehouse.model';

/** The records of what a store sells, by the type names that the server writes. */
export const CATALOG_MODELS: Record<string, ModelClass> = {
  Product: ProductModel,
  ProductCategory: CategoryModel,
  ProductType: ProductTypeModel,
  ProductAddonLink: ProductAddonLinkModel,
  ProductAttribute: ProductAttributeModel,
  ProductAttributeOption: ProductAttributeOptionModel,
  CatalogRules: CatalogRuleModel,
  ProductMedia: ProductMediaModel,
  Warehouse: WarehouseModel,
  ProductAutocompleteSearchViewSet,
  Inventory: InventoryModel,
  Option: OptionModel,
  ProductOptions: ProductOptionsModel,
  OptionsLink: OptionsLinkModel,
  ProductTag: ProductTagModel,
  ProductFavorite: ProductFavoriteModel,
};

export * from './CatalogRule.model';
export * from './Category.model';
export * from './Inventory.model';
export * from './Option.model';
export * from './OptionsLink.model';
export * from './Product.model';
export * from './ProductAddonLink.model';
export * from './ProductAttribute.model';
export * from './ProductAttributeOption.model';
export * from './ProductAutocompleteSearch.model';
export * from './ProductFavorite.model';
export * from './ProductMedia.model';
export * from './ProductOptions.model';
export * from './ProductTag.model';
export * from './ProductType.model';
export * from './RemoteProduct.model';
export * from './Warehouse.model';
export type { Price } from './prices';
