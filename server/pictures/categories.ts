import { DEPARTMENTS } from '../seed/store/categories.ts';
import { draw, picture } from './drawings.ts';
import { lines } from './text.ts';

interface Scene {
  ground: string;
  look: string;
}

const SCENES = new Map<string, Scene>(
  DEPARTMENTS.flatMap(({ ground, children, ...department }) =>
    [department, ...children].map(({ id, look }) => [id, { ground, look }] as const),
  ),
);

/** A category's picture: a drawing on a pastel ground, cut off by the lower edge. */
export function drawCategory(id: string): string | undefined {
  const scene = SCENES.get(id);
  if (!scene) return undefined;
  const { ground, look } = scene;
  return picture(144, 100, `<path d="M0 0h144v100H0z" fill="${ground}"/>${draw(look, [27, 18, 90])}`);
}

export function drawCategoryIcon(id: string): string | undefined {
  const scene = SCENES.get(id);
  return scene && picture(32, 32, draw(scene.look, [0, 0, 32]));
}

/** The wide picture above a department's products. */
export function drawCategoryBanner(id: string): string | undefined {
  const department = DEPARTMENTS.find((one) => one.id === id);
  if (!department) return undefined;
  const { ground, slogan, look, children } = department;
  const others = children.map((child) => child.look).filter((other) => other !== look);
  return picture(
    720,
    240,
    `<path d="M0 0h720v240H0z" fill="${ground}"/>
    ${draw(others[0] ?? look, [400, 100, 140, -14])}${draw(others[1] ?? look, [586, 8, 120, 16])}
    ${draw(look, [482, 40, 206])}${lines(slogan, 40, 120, 38)}`,
  );
}
