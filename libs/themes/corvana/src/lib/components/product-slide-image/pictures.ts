import type { ProductModel } from '@qov/plugins/store';

export interface Picture {
  imgSrc: string;
  imgAlt: string;
}

const PLACEHOLDER = '/assets/corvana/images/produto-sem-imagem.png';

/** All pictures of a product, or the placeholder where it has none. */
export function picturesOf(product: ProductModel): Picture[] {
  const pictures = product.images?.map(({ absoluteUrl, alt }) => ({
    imgSrc: readable(absoluteUrl),
    imgAlt: alt ?? '',
  }));
  return pictures?.length ? pictures : [{ imgSrc: PLACEHOLDER, imgAlt: product.name }];
}

/** The address without percent-escapes, save those that keep it the same address. */
function readable(address: string): string {
  try {
    return decodeURI(address.replaceAll('%25', '%2525'));
  } catch {
    return address;
  }
}
