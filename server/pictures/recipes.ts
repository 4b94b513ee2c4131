import { draw, picture } from './drawings.ts';
import { drawTile } from './tiles.ts';

type Dish = [ground: string, left: string, middle: string, right: string];

const DISHES: Dish[] = [
  ['#ffe9a3', 'lemon', 'mango', 'herb'],
  ['#ffc594', 'fire', 'meat-on-bone', 'beer-mug'],
  ['#fbd9e6', 'honey-pot', 'bowl-with-spoon', 'strawberry'],
  ['#d8efc9', 'carrot', 'leafy-green', 'broccoli'],
];

/** Draws the recipe with this number, from 1 on, as three ingredients with the main one in the middle. */
export function drawRecipe(number: string): string | undefined {
  const dish = DISHES[Number(number) - 1];
  if (!dish) return undefined;
  const [ground, left, middle, right] = dish;
  return picture(
    360,
    220,
    `<path d="M0 0h360v220H0z" fill="${ground}"/>${draw(left, [22, 84, 104, -12])}
    ${draw(right, [234, 84, 104, 12])}${draw(middle, [100, 30, 160])}`,
  );
}

/** A recipe's small picture: the main ingredient alone. */
export function drawRecipeTile(number: string): string | undefined {
  const dish = DISHES[Number(number) - 1];
  return dish && drawTile(dish[0], dish[2]);
}
