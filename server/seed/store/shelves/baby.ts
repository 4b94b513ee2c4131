import type { Shelf } from '../shelf.ts';

// prettier-ignore
export const BABY: Shelf[] = [
  { category: '1401', items: [
    { id: 1401, name: 'Fralda Descartável Nenê Lua M 44 unidades', price: 59.9, sale: 47.9, weight: 1.3, look: 'pack baby #bfe3ff #2f7fd1', limit: 5,
      text: 'Até doze horas de noite seca.', facts: 'Tamanho: M, de 5 a 9 kg' },
    { id: 1402, name: 'Fralda Descartável Nenê Lua G 38 unidades', price: 59.9, sale: 47.9, weight: 1.3, look: 'pack baby #ffe28a #ff8a3d', limit: 5,
      text: 'Elástico macio para quem já engatinha.', facts: 'Tamanho: G, de 9 a 12 kg' },
    { id: 1403, name: 'Lenços Umedecidos Nenê Lua 96 unidades', price: 14.9, weight: 0.5, look: 'pack cloud #e2f5f1 #5ab8a8',
      text: 'Com água e aloe vera, sem perfume.' },
    { id: 1404, name: 'Pomada para Assaduras Nenê Lua 45 g', price: 19.9, weight: 0.06, look: 'tube baby #ffe3ea #ff8fa6',
      text: 'Uma camada fina a cada troca.' },
  ] },
  { category: '1402', facts: 'Aviso: O leite materno é o melhor alimento até os 2 anos ou mais', items: [
    { id: 1411, name: 'Papinha de Maçã e Banana Nenê Lua 120 g', price: 6.9, weight: 0.2, look: 'jar red-apple #ffe0a0 #5ab8a8', tags: ['Zero açúcar'],
      text: 'Só fruta cozida e amassada.', facts: 'Idade: A partir de 6 meses' },
    { id: 1412, name: 'Papinha de Legumes com Carne Nenê Lua 120 g', price: 7.9, weight: 0.2, look: 'jar carrot #ffc89a #2c8a4b',
      text: 'Cenoura, batata e carne, sem sal.', facts: 'Idade: A partir de 6 meses' },
    { id: 1413, name: 'Mamadeira Nenê Lua 240 ml', price: 34.9, weight: 0.1, look: 'one baby-bottle', notIn: ['2'],
      text: 'Bico macio e tampa que não vaza na bolsa.' },
  ] },
];
