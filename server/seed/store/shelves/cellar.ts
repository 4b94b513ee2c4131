/*
 * Stocks the two cellar categories, still and sparkling, with cachaça beside the latter. Both
 * shelves share one age warning, which `products.ts` adds after each item's own facts. The order
 * of items matters: ranks run on across the shelves of a department, so the first item of 1202 has
 * rank 4, behind all four of 1201. The number in `extras` is the id of an add-on.
 */
import type { Shelf } from '../shelf.ts';

/**
 * Split at ": " into label and value, so that separator must stay, and a "; " inside would cut it
 * into two rows. Category 604 in `drinks.ts` spells out the same warning itself and doesn't follow
 * changes made here.
 */
const ADULTS = 'Aviso: Venda proibida para menores de 18 anos';

// prettier-ignore
export const CELLAR: Shelf[] = [
  { category: '1201', facts: ADULTS, items: [
    { id: 1201, name: 'Vinho Tinto Merlot Quinta do Tatu 750 ml', price: 49.9, sale: 39.9, weight: 1.25, look: 'wine wine-glass #2a3a30 #7a1f3c', extras: [3],
      text: 'Da Serra Gaúcha: ameixa, taninos macios e nenhuma pressa.', facts: 'Teor alcoólico: 12,5%; Servir: 16 °C' },
    { id: 1202, name: 'Vinho Branco Chardonnay Quinta do Tatu 750 ml', price: 54.9, weight: 1.25, look: 'wine white-wine #8a9a4a #3b5a12', extras: [3],
      text: 'Fresco, com maçã verde e um fio de manteiga.', facts: 'Teor alcoólico: 12%; Servir: 8 °C' },
    { id: 1203, name: 'Vinho Rosé Seco Quinta do Tatu 750 ml', price: 52.9, club: 42.9, weight: 1.25, look: 'wine rose-wine #f0a3ad #b8305a', extras: [3],
      text: 'Leve e frutado, para a varanda e o fim da tarde.', facts: 'Teor alcoólico: 11,5%; Servir: 8 °C' },
    { id: 1204, name: 'Suco de Uva Branco Quinta do Tatu 750 ml', price: 24.9, weight: 1.25, look: 'wine green-grapes #b9cf6a #3b5a12', tags: ['Sem álcool'],
      text: 'Para brindar junto com as crianças.' },
  ] },
  { category: '1202', facts: ADULTS, items: [
    { id: 1211, name: 'Espumante Brut Quinta do Tatu 750 ml', price: 64.9, sale: 52.9, weight: 1.5, look: 'wine clinking-glasses #1f4d3a #c9992e', extras: [3],
      text: 'Borbulha fina e fresca, com motivo ou sem.', facts: 'Teor alcoólico: 12%; Servir: 6 °C' },
    { id: 1212, name: 'Cachaça Prata Quinta do Tatu 700 ml', price: 39.9, weight: 1.2, look: 'wine lime #cfe3df #1f7a3d', notIn: ['3'],
      text: 'De alambique, limpa e macia. O limão espera na fruteira.', facts: 'Teor alcoólico: 40%' },
  ] },
];
