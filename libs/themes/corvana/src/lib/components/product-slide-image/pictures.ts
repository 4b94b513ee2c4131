import type { ProductModel } from '@qov/plugins/store';

export interface Picture {
  imgSrc: string;
  imgAlt: string;
}

export const PLACEHOLDER = '/assets/corvana/images/produto-sem-imagem.png';

/** All pictures of a product, or the placeholder where it has none. */
export function picturesOf(product: ProductModel): Picture[] {
  const pictures = product.images?.map(({ absoluteUrl, alt }) => ({
    imgSrc: readable(absoluteUrl),
    imgAlt: alt ?? '',
  }));
  return pictures?.length ? pictures : [{ imgSrc: PLACEHOLDER, imgAlt: product.name }];
}

/** Decodes a URL's percent-escapes, except those whose decoding would change what the URL means. */
function readable(address: string): string {
  try {
    return decodeURI(address.replaceAll('%25', '%2525'));
  } catch {
    return address;
  }
}
