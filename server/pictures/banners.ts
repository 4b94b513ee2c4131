import { draw, picture } from './drawings.ts';
import { lettered, lines } from './text.ts';

interface Banner {
  ground: string;
  title: string;
  text: string;
  drawings: string;
}

const BANNERS: Banner[] = [
  {
    ground: '#ffb1c1',
    title: 'Semana da feira',
    text: 'Frutas e verduras|com até 30%|de desconto',
    drawings:
      draw('mango', [392, 196, 160, -8]) +
      draw('leafy-green', [518, -16, 186, 12]) +
      draw('watermelon', [512, 120, 220]),
  },
  {
    ground: '#ffd54a',
    title: 'Clube Goiaba',
    text: 'Café da manhã|com preço|de clube',
    drawings:
      draw('croissant', [396, 186, 160, -10]) +
      draw('cheese-wedge', [556, -8, 170, 8]) +
      draw('hot-beverage', [506, 108, 220]),
  },
  {
    ground: '#ffc594',
    title: 'Fim de semana',
    text: 'Churrasco completo|em uma só|entrega',
    drawings:
      draw('beer-mug', [400, 178, 156, -8]) +
      draw('fire', [558, -10, 166, 8]) +
      draw('meat-on-bone', [500, 106, 226]),
  },
];

/** The home page's wide pictures, numbered from 1. */
export function drawBanner(number: string): string | undefined {
  const banner = BANNERS[Number(number) - 1];
  if (!banner) return undefined;
  const { ground, title, text, drawings } = banner;
  return picture(
    720,
    330,
    `<path d="M0 0h720v330H0z" fill="${ground}"/>${drawings}
    ${lettered(title, { x: 40, y: 72, size: 24 })}${lines(text, 40, 182, 44)}`,
  );
}
