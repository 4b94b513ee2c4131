/*
 * Turns a few written articles into page records and, from the same list, the media records of
 * their pictures. A page and its picture find each other through an id computed from the article's
 * index, so both mappings must run over the same array in the same order. Dates count back from
 * the moment the module loads, so each article keeps its age at every start.
 */
import type { Row } from '../world.ts';
import { pictureRecord } from './picture.ts';

interface Post {
  slug: string;
  title: string;
  author: string;
  /** Days before the server's start. */
  age: number;
  /**
   * The full path under `/media/`. The page puts it into its image tag as it is, while the media
   * record takes only the part after the last slash.
   */
  picture: string;
  /**
   * Ids from `POST_CATEGORIES`, not names or slugs.
   */
  categories: string[];
  /**
   * HTML, whose tags are stripped for the search description.
   */
  summary: string;
  /**
   * HTML without the heading and the picture, which are put in front of it when the page is built.
   */
  content: string;
}

/** The end of a recipe: its ingredients as products that can be put into the cart. */
const shopping = (...ids: number[]) =>
  `<h2>Leve os ingredientes</h2><qov-widget-specific-products-vertical ids="${ids.join(',')}"></qov-widget-specific-products-vertical>`;

export const POST_CATEGORIES: Row[] = [
  { id: '1', name: 'Receitas', slug: 'receitas', description: 'Para fazer em casa', is_displayable: true },
  {
    id: '2',
    name: 'Dicas',
    slug: 'dicas',
    description: 'Para comprar e guardar melhor',
    is_displayable: true,
  },
];

/**
 * The place in this list decides the ids: the first post becomes page '101' with picture '501',
 * the second '102' with '502'. Adding a post at the end leaves the other ids as they are. The
 * numbers given to `shopping` are product ids and reach the widget as one string, such as
 * "103,131,127,112".
 */
const POSTS: Post[] = [
  {
    slug: 'salada-de-manga',
    title: 'Salada de manga com hortelã',
    author: 'Rita Moraes',
    age: 2,
    picture: '/media/recipe-1.svg',
    categories: ['1'],
    summary: '<p>Doce, azedinha e pronta em quinze minutos. Vai bem com frango grelhado.</p>',
    content: `<p>Corte duas mangas firmes em cubos e misture com pepino em meias-luas e cebola roxa bem fina.</p>
      <p>Tempere com o suco de um limão, um fio de azeite e uma pitada de sal. Deixe dez minutos na geladeira
      e termine com hortelã picada na hora.</p>${shopping(103, 131, 127, 112)}`,
  },
  {
    slug: 'churrasco-sem-susto',
    title: 'Churrasco sem susto',
    author: 'Carlos Nunes',
    age: 6,
    picture: '/media/recipe-2.svg',
    categories: ['1', '2'],
    summary: '<p>Quanto comprar, quando acender e o que servir enquanto a picanha descansa.</p>',
    content: `<p>Conte 400 gramas de carne por adulto e metade por criança. Acenda o carvão quarenta minutos antes:
      ele está pronto quando fica coberto de cinza clara.</p>
      <p>Comece pela linguiça e pelo queijo coalho. A picanha vai por último, com a gordura para cima, e descansa
      cinco minutos antes do corte.</p>${shopping(201, 221, 415, 543)}`,
  },
  {
    slug: 'cafe-da-manha-em-dez-minutos',
    title: 'Café da manhã em dez minutos',
    author: 'Paula Reis',
    age: 11,
    picture: '/media/recipe-3.svg',
    categories: ['1'],
    summary: '<p>Um copo de iogurte em camadas para os dias em que o despertador atrasa.</p>',
    content: `<p>Em um copo, alterne iogurte natural, granola e morangos cortados. Um fio de mel por cima e está pronto.</p>
      <p>Monte na véspera, sem a granola, e ela fica crocante.</p>${shopping(421, 712, 106, 721)}`,
  },
  {
    slug: 'verduras-por-mais-tempo',
    title: 'Verduras frescas por mais tempo',
    author: 'Rita Moraes',
    age: 18,
    picture: '/media/recipe-4.svg',
    categories: ['2'],
    summary: '<p>Três hábitos simples que fazem a alface durar a semana inteira.</p>',
    content: `<ol><li>Lave só na hora de usar, ou seque muito bem antes de guardar.</li>
      <li>Forre o pote com papel-toalha e troque quando ficar úmido.</li>
      <li>Deixe longe das maçãs e bananas, que amadurecem o que está por perto.</li></ol>${shopping(141, 822)}`,
  },
];

const DAY = 24 * 60 * 60 * 1000;

/**
 * This runs while the module loads and already calls `pictureId`, which stands further down. That
 * works because a function declaration is hoisted; an arrow function in a `const` there would
 * throw here.
 */
export const POST_PAGES: Row[] = POSTS.map((post, at) => {
  const { slug, title, author, picture, categories, summary, content } = post;
  // An `age` of 2 gives a time exactly 48 hours ago.
  const written = new Date(Date.now() - post.age * DAY).toISOString();
  // A post has neither header nor footer, only the layout block '2' that the static pages use too.
  // One media record serves as both image and thumbnail.
  return {
    id: String(101 + at),
    page_class: 'post',
    slug,
    title,
    author,
    categories,
    summary,
    content: `<h1>${title}</h1><p><img src="${picture}" alt="" width="360" height="220" style="display: block; width: 100%; height: auto; border-radius: 16px"></p>${content}`,
    is_searchable: true,
    seo_title: title,
    seo_description: summary.replace(/<[^>]+>/g, ''),
    header: null,
    layout: '2',
    footer: null,
    page_image: pictureId(at),
    page_thumbnail: pictureId(at),
    created: written,
    updated: written,
  };
});

/**
 * '/media/recipe-1.svg' is cut to 'recipe-1.svg', because `pictureRecord` puts the folder in front
 * again for the url. The post's title becomes the alternative text.
 */
export const POST_PICTURES: Row[] = POSTS.map(({ picture, title }, at) =>
  pictureRecord(pictureId(at), picture.split('/').at(-1)!, title),
);

/**
 * Used for the page's image fields and for the media record, so that a change of the starting
 * number reaches both sides of the link.
 */
function pictureId(at: number): string {
  return String(501 + at);
}
