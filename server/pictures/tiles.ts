import { draw, picture } from './drawings.ts';

/** One thing on a coloured ground, in the upright shape of a page's tiles. */
export const drawTile = (ground: string, look: string): string =>
  picture(150, 175, `<path d="M0 0h150v175H0z" fill="${ground}"/>${draw(look, [15, 28, 120])}`);
