import type { ProductModel } from '@qov/plugins/store';
import { picturesOf } from './pictures';

it.each([
  { absoluteUrl: 'https://loja/p%C3%A3o%20doce.png', imgSrc: 'https://loja/pão doce.png' },
  { absoluteUrl: 'https://loja/50% off.png', imgSrc: 'https://loja/50% off.png' },
  { absoluteUrl: 'https://loja/50%25.png?a=1%262', imgSrc: 'https://loja/50%25.png?a=1%262' },
])('finds the picture of $absoluteUrl', ({ absoluteUrl, imgSrc }) => {
  const product = { images: [{ absoluteUrl }] } as ProductModel;
  expect(picturesOf(product)).toEqual([{ imgSrc, imgAlt: '' }]);
});

it('shows the placeholder for a product without pictures', () => {
  const imgSrc = '/assets/corvana/images/produto-sem-imagem.png';
  expect(picturesOf({ name: 'Pão', images: [] as unknown } as ProductModel)).toEqual([
    { imgSrc, imgAlt: 'Pão' },
  ]);
});
