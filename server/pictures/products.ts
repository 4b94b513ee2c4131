import { wordOf } from '../seed/store/brands.ts';
import { LOOKS } from '../seed/store/products.ts';
import { draw, picture } from './drawings.ts';
import { PACKS } from './packs.ts';

const lookOf = (id: string) => {
  const product = LOOKS.get(id);
  if (!product) return undefined;
  const [pack, food, main, accent] = product.look.split(' ') as [string, string, string, string];
  return { pack, food, main, accent, word: wordOf(product.name) };
};

/** A product as it stands on the shelf. */
export function drawProduct(id: string): string | undefined {
  const look = lookOf(id);
  return look && picture(160, 160, PACKS[look.pack]!(look));
}

/** The contents of the pack, for the second picture of the details page. */
export function drawInside(id: string): string | undefined {
  const look = lookOf(id);
  return (
    look &&
    picture(160, 160, `<circle cx="80" cy="80" r="74" fill="#eef2ec"/>${draw(look.food, [30, 30, 100])}`)
  );
}
