import { drawBanner } from './banners.ts';
import { drawCategory, drawCategoryBanner, drawCategoryIcon } from './categories.ts';
import { LOGOS } from './logo.ts';
import { drawInside, drawProduct } from './products.ts';
import { drawRecipe, drawRecipeTile } from './recipes.ts';
import { SCENES } from './scenes.ts';

const SINGLE = { ...LOGOS, ...SCENES };

const SERIES: Record<string, (id: string) => string | undefined> = {
  product: drawProduct,
  'product-inside': drawInside,
  category: drawCategory,
  'category-icon': drawCategoryIcon,
  'category-banner': drawCategoryBanner,
  banner: drawBanner,
  recipe: drawRecipe,
  'recipe-tile': drawRecipeTile,
};

/** The SVG text of one of the demo shop's pictures: `product-104.svg`, `category-3.svg`, `logo.svg`. */
export function drawPicture(file: string): string | undefined {
  if (!file.endsWith('.svg')) return undefined;
  const name = file.slice(0, -4);
  if (Object.hasOwn(SINGLE, name)) return SINGLE[name]!();
  const cut = name.lastIndexOf('-');
  const series = name.slice(0, cut);
  return Object.hasOwn(SERIES, series) ? SERIES[series]!(name.slice(cut + 1)) : undefined;
}
