/*
 * Expands a compact table of departments into a category tree of two levels and builds its seed
 * records. Departments and their subcategories are flattened into one list, from which both the
 * category records and their pictures are made. Picture ids are computed from the category's id in
 * both places, so the offsets have to agree. The products of a category come from a function that
 * the caller passes in.
 */
import type { Seed } from '../../world.ts';
import { pictureRecord } from '../picture.ts';

export interface Category {
  id: string;
  name: string;
  /** Name of the drawing on its picture. */
  look: string;
  /**
   * The id of the department above. Its absence is what marks a department: only those are
   * displayable and have a banner.
   */
  parent?: string;
}

/** A department with the colour of its pictures and the words on its banner, where "|" ends a line. */
export interface Department extends Category {
  ground: string;
  slogan: string;
  children: Category[];
}

/**
 * One row of the table below, by position. Each child is a pair of its name and its drawing.
 */
type Line = [
  id: number,
  name: string,
  look: string,
  ground: string,
  slogan: string,
  children: [string, string][],
];

// prettier-ignore
const LINES: Line[] = [
  [1, 'Hortifrúti', 'broccoli', '#d8efc9', 'Colhido|de madrugada,|na sua mesa hoje',
    [['Frutas', 'red-apple'], ['Legumes', 'carrot'], ['Verduras e temperos', 'leafy-green'], ['Ovos', 'egg']]],
  [2, 'Açougue', 'meat-on-bone', '#ffd8d2', 'O corte do jeito|que você pedir',
    [['Bovinos', 'cut-of-meat'], ['Aves', 'poultry-leg'], ['Suínos e linguiças', 'bacon'], ['Peixes', 'pink-fish']]],
  [3, 'Padaria', 'croissant', '#ffe3bd', 'Pão quentinho|até as 20 horas',
    [['Pães', 'bread'], ['Bolos e doces', 'shortcake'], ['Salgados', 'sandwich']]],
  [4, 'Laticínios e frios', 'cheese-wedge', '#d6e8fb', 'Fresquinhos,|das fazendas|da região',
    [['Leites', 'glass-of-milk'], ['Queijos', 'cheese-wedge'], ['Iogurtes', 'bowl-with-spoon'], ['Frios e manteiga', 'butter']]],
  [5, 'Mercearia', 'canned-food', '#e8dff7', 'A despensa cheia|por menos',
    [['Arroz e grãos', 'cooked-rice'], ['Massas e molhos', 'spaghetti'], ['Óleos e temperos', 'salt'], ['Conservas', 'canned-food'], ['Farinhas e açúcar', 'pancakes']]],
  [6, 'Bebidas', 'beverage-box', '#cfeaf7', 'Geladas, da loja|até a sua porta',
    [['Águas', 'droplet'], ['Refrigerantes', 'cup-with-straw'], ['Sucos e chás', 'tangerine'], ['Cervejas', 'beer-mug']]],
  [7, 'Café da manhã', 'hot-beverage', '#fbe0c4', 'Comece bem|o dia',
    [['Cafés e chás', 'hot-beverage'], ['Cereais e achocolatados', 'bowl-with-spoon'], ['Geleias e mel', 'honey-pot']]],
  [8, 'Limpeza', 'sponge', '#cdf0e6', 'Casa em ordem,|sobra tempo',
    [['Roupas', 't-shirt'], ['Cozinha e banheiro', 'bubbles'], ['Casa e utilidades', 'light-bulb']]],
  [9, 'Higiene', 'lotion-bottle', '#fbd9e6', 'Cuidar de você|também está|na lista',
    [['Banho e cabelo', 'soap'], ['Boca', 'toothbrush'], ['Cuidados pessoais', 'razor']]],
  [10, 'Congelados', 'ice', '#d3e4fb', 'Pronto|em minutos',
    [['Pratos e porções', 'pizza'], ['Sorvetes e açaí', 'ice-cream']]],
  [11, 'Doces e biscoitos', 'cookie', '#f7e0cb', 'Um docinho|para depois',
    [['Biscoitos', 'cookie'], ['Chocolates e doces', 'chocolate-bar'], ['Balas e salgadinhos', 'popcorn']]],
  [12, 'Adega', 'wine-glass', '#ecd3df', 'Para brindar|em boa companhia',
    [['Vinhos', 'grapes'], ['Espumantes e destilados', 'clinking-glasses']]],
  [13, 'Pet', 'dog-face', '#fdeab0', 'Eles também|esperam|as compras',
    [['Cães', 'dog'], ['Gatos', 'cat'], ['Aves e peixes', 'tropical-fish']]],
  [14, 'Bebê', 'baby-bottle', '#d9ecf9', 'Tudo para quem|acabou de chegar',
    [['Fraldas e cuidados', 'baby'], ['Alimentação', 'bowl-with-spoon']]],
  [15, 'Churrasco', 'fire', '#ffdcb8', 'Você traz o povo,|a gente leva|o resto',
    [['Carvão, sal e gelo', 'fire'], ['Para a grelha', 'skewer']]],
];

/**
 * A child's id is the department's id times 100 plus its place from 1: 'Bolos e doces', second in
 * department 3, becomes '302'. The ids stay distinct while no department has more than 99
 * children. Moving a child within its row changes its id, and with it the products that
 * `productsIn` finds for it.
 */
export const DEPARTMENTS: Department[] = LINES.map(([id, name, look, ground, slogan, children]) => ({
  id: String(id),
  name,
  look,
  ground,
  slogan,
  children: children.map(([child, drawing], at) => ({
    id: String(id * 100 + at + 1),
    name: child,
    look: drawing,
    parent: String(id),
  })),
}));

/**
 * Departments come first, so they take the positions 1 to 15 and the first subcategory gets 16.
 */
const ALL: Category[] = [...DEPARTMENTS, ...DEPARTMENTS.flatMap((department) => department.children)];

/**
 * NFD splits an accented letter into the letter and its mark, and the marks are then dropped;
 * otherwise `\W` would turn accented letters into hyphens. Each run of other characters becomes
 * one hyphen: 'Carvão, sal e gelo' gives 'carvao-sal-e-gelo'.
 */
const slugOf = (name: string) =>
  name.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase().replace(/\W+/g, '-');

/** Categories with their pictures; `productsIn` gives the ids of the products in a category. */
export function categoryRecords(productsIn: (category: string) => string[]): Seed {
  // Each kind of picture has its own range of ids: 20,000 for the background, 30,000 for the icon
  // and 40,000 for the banner, plus the category's id. Category '302' has the pictures '20302' and
  // '30302', and department '3' also has the banner '40003'. The ranges can't overlap as long as
  // category ids stay below 10,000, and they lie far above the ids of the post pictures. The
  // `Media` part must leave out the banner under the same condition as the category, or one would
  // exist without the other.
  return {
    ProductCategory: ALL.map(({ id, name, parent }, at) => ({
      id,
      name,
      slug: slugOf(name),
      description: `<p>${name}</p>`,
      position: at + 1,
      is_displayable: !parent,
      parent: parent ?? null,
      background_image: `${20_000 + Number(id)}`,
      icon: `${30_000 + Number(id)}`,
      banner: parent ? null : `${40_000 + Number(id)}`,
      products: productsIn(id),
    })),
    Media: ALL.flatMap(({ id, name, parent }) => [
      pictureRecord(`${20_000 + Number(id)}`, `category-${id}.svg`, name),
      pictureRecord(`${30_000 + Number(id)}`, `category-icon-${id}.svg`, name),
      ...(parent ? [] : [pictureRecord(`${40_000 + Number(id)}`, `category-banner-${id}.svg`, name)]),
    ]),
  };
}
