/*
 * Describes the choices a customer can make about a product and splits each into three kinds of
 * records: the choice, its options and the links between them. All ids come from the positions in
 * one list, so reordering it renumbers the records.
 */
import type { Seed } from '../../world.ts';

interface Choice {
  slug: string;
  title: string;
  /** The product can't be put into the cart without a choice. */
  required?: boolean;
  /** The customer may write a note in place of choosing an option. */
  custom?: boolean;
  /**
   * The first option is marked as the default, even where a choice is required.
   */
  options: string[];
}

// prettier-ignore
const CHOICES: Choice[] = [
  { slug: 'maturacao', title: 'Como você prefere?', custom: true, options: ['Mais verde', 'No ponto', 'Bem madura'] },
  { slug: 'corte', title: 'Corte da carne', required: true, custom: true, options: ['Peça inteira', 'Em bifes', 'Em cubos', 'Em tiras', 'Moída'] },
  { slug: 'espessura', title: 'Espessura dos bifes', options: ['Finos', 'Médios', 'Grossos'] },
  { slug: 'fatias', title: 'Fatiado', required: true, options: ['Fatias finas', 'Fatias médias', 'Fatias grossas', 'Em pedaço'] },
  { slug: 'casca', title: 'Ponto do pão', options: ['Mais clarinho', 'Mais moreninho'] },
  { slug: 'recheio', title: 'Recheio do bolo', required: true, custom: true, options: ['Brigadeiro', 'Doce de leite', 'Morango com creme'] },
];

/**
 * Counts from 1, so 'corte' is '2'. An unknown slug gives '0', which no choice has.
 */
export const choiceId = (slug: string) => String(CHOICES.findIndex((choice) => choice.slug === slug) + 1);

/**
 * `choice` is the index from 0, not the id: 'Em tiras', at 3 in the choice with index 1, becomes
 * '23'. Beyond ten options, ids would run into those of the next choice.
 */
const optionId = (choice: number, at: number) => String((choice + 1) * 10 + at);

/**
 * An option belongs to exactly one choice, so its link can share its id.
 */
export const CHOICE_RECORDS: Seed = {
  ProductOptions: CHOICES.map(({ slug, title, required, custom, options }, choice) => ({
    id: choiceId(slug),
    slug,
    title,
    is_required: !!required,
    allow_custom: !!custom,
    options: options.map((_, at) => optionId(choice, at)),
  })),
  Option: CHOICES.flatMap(({ options }, choice) =>
    options.map((value, at) => ({ id: optionId(choice, at), value })),
  ),
  OptionsLink: CHOICES.flatMap(({ slug, options }, choice) =>
    options.map((_, at) => ({
      id: optionId(choice, at),
      from_option: optionId(choice, at),
      to_product_option: choiceId(slug),
      is_default: at === 0,
    })),
  ),
};
