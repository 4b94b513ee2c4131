/**
 * Turns numbers of guests into a fixed list of products with quantities as display text. Salt and
 * charcoal follow from the weight of the meat, and the helpers at the end pick the unit and the
 * decimals. Nobody invited still gives the full list, with zero amounts.
 */
export interface Guests {
  men: number;
  women: number;
  children: number;
  beerDrinkers: number;
}

export interface Ingredient {
  icon: string;
  /**
   * Has to be unique, since the page tracks its rows by it.
   */
  label: string;
  /** The text that finds the product in the shop's search. */
  search: string;
  quantity: string;
}

/** The products and quantities for a barbecue with these guests. */
export function shoppingList({ men, women, children, beerDrinkers }: Guests): Ingredient[] {
  const meat = 0.4 * men + 0.3 * women + 0.3 * children;
  // For two men, two women, a child and three beer drinkers: 0.8 * (3 + 3 + 1 + 7.5) = 11.6 kilos.
  const ice = 0.8 * (1.5 * men + 1.5 * women + children + 2.5 * beerDrinkers);
  return [
    { icon: 'meat', label: 'Carnes', search: 'picanha', quantity: mass(meat) },
    { icon: 'beer', label: 'Cerveja (600 mL)', search: 'cerveja', quantity: units(4 * beerDrinkers) },
    { icon: 'salt', label: 'Sal Grosso', search: 'sal grosso', quantity: mass(0.025 * meat) },
    {
      icon: 'cola',
      label: 'Refrigerante/Suco',
      search: 'coca cola',
      quantity: volume(men + women + 0.75 * children),
    },
    {
      icon: 'water',
      label: 'Água',
      search: 'agua',
      quantity: volume(0.5 * men + 0.5 * women + 0.25 * children),
    },
    { icon: 'charcoal', label: 'Carvão', search: 'carvão', quantity: mass(0.5 * meat) },
    { icon: 'ice-cube', label: 'Gelo', search: 'gelo', quantity: mass(ice) },
    {
      icon: 'bread',
      label: 'Pão de Alho/Qj. Coalho',
      search: 'pao de alho',
      quantity: units(2.5 * men + 2 * women + children),
    },
  ];
}

/**
 * 2 becomes "2" and 2.5 becomes "2.50".
 */
const short = (value: number) => value.toFixed(Number.isInteger(value) ? 0 : 2);

/**
 * 0.4 becomes "400 g", while exactly 1 is already "1 Kg".
 */
const mass = (kilos: number) => (kilos < 1 ? `${(kilos * 1000).toFixed()} g` : `${short(kilos)} Kg`);
const volume = (litres: number) => (litres < 1 ? `${(litres * 1000).toFixed()} mL` : `${short(litres)} L`);
const units = (count: number) => `${short(count)} unid.`;
