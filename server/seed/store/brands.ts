/** The makers of the shop's goods, all invented, each with the one word that stands on its packs. */
const BRANDS: Record<string, string> = {
  'Dona Lica': 'LICA',
  'Sítio Claro': 'CLARO',
  'Vô Nico': 'NICO',
  'Seu Juca': 'JUCA',
  'Nona Bê': 'NONA',
  'Maré Rasa': 'MARÉ',
  'Serra Miúda': 'MIÚDA',
  'Quinta do Tatu': 'TATU',
  'Nenê Lua': 'LUA',
  'Zé Brasa': 'BRASA',
  Tuim: 'TUIM',
  Jambo: 'JAMBO',
  Pipoco: 'PIPOCO',
  Bicudo: 'BICUDO',
  Friô: 'FRIÔ',
  Zazá: 'ZAZÁ',
  Lavê: 'LAVÊ',
  Fuça: 'FUÇA',
};

/** The brand that a product's name holds; the shop's own for all else. */
export const brandOf = (name: string) =>
  Object.keys(BRANDS).find((brand) => name.includes(brand)) ?? 'Goiaba';

export const wordOf = (name: string) => BRANDS[brandOf(name)] ?? 'GOIABA';
