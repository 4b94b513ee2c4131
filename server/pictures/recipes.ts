import { draw, picture } from './drawings.ts';

type Still = [ground: string, left: string, middle: string, right: string];

const DISHES: Still[] = [
  ['#ffe9a3', 'lemon', 'mango', 'herb'],
  ['#ffc594', 'fire', 'meat-on-bone', 'beer-mug'],
  ['#fbd9e6', 'honey-pot', 'bowl-with-spoon', 'strawberry'],
  ['#d8efc9', 'carrot', 'leafy-green', 'broccoli'],
];

/** What a recipe is made of, numbered from 1. */
export function drawRecipe(number: string): string | undefined {
  const dish = DISHES[Number(number) - 1];
  return dish && drawStill(...dish);
}

/** Three things on a coloured ground, the main one in the middle. */
export const drawStill = (...[ground, left, middle, right]: Still): string =>
  picture(
    360,
    220,
    `<path d="M0 0h360v220H0z" fill="${ground}"/>${draw(left, [22, 84, 104, -12])}
    ${draw(right, [234, 84, 104, 12])}${draw(middle, [100, 30, 160])}`,
  );
