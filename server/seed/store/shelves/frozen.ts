import type { Shelf } from '../shelf.ts';

// prettier-ignore
export const FROZEN: Shelf[] = [
  { category: '1001', facts: 'Conservação: Congelado a -18 °C', items: [
    { id: 1001, name: 'Pizza Congelada de Muçarela Friô 460 g', price: 21.9, sale: 16.9, weight: 0.46, look: 'box pizza #c4262e #ffd54a', limit: 10,
      text: 'Do congelador ao forno, doze minutos.' },
    { id: 1002, name: 'Lasanha à Bolonhesa Friô 600 g', price: 19.9, weight: 0.6, look: 'box shallow-pan-of-food #2f5fb1 #ffcf5c',
      text: 'Camadas generosas, com molho de panela.' },
    { id: 1003, name: 'Hambúrguer Bovino Seu Juca 672 g 12 unidades', price: 29.9, club: 24.9, weight: 0.67, look: 'box hamburger #ffcf5c #7a1f0c', also: ['15'],
      text: 'Carne e tempero, sem enrolação.' },
    { id: 1004, name: 'Batata Palito Congelada Friô 1 kg', price: 19.9, sale: 15.9, weight: 1, look: 'pillow french-fries #ffcf5c #2f5fb1',
      text: 'Crocante no forno ou na fritadeira sem óleo.' },
    { id: 1005, name: 'Empanado de Frango Friô 300 g', price: 13.9, weight: 0.3, look: 'pillow poultry-leg #ffd98a #e4572e', soldOut: ['2'],
      text: 'Peito de frango com casquinha dourada.' },
    { id: 1006, name: 'Pão de Queijo Congelado Dona Lica 1 kg', price: 24.9, weight: 1, look: 'pillow cheese-bread #fff0bf #e08a1e', also: ['7'], tags: ['Sem glúten'],
      text: 'Pronto em vinte minutos, com cheiro de fazenda.' },
    { id: 1007, name: 'Legumes para Refogar Friô 400 g', price: 11.9, weight: 0.4, look: 'pillow broccoli #cdeb9b #1f7a3d', tags: ['Vegano'],
      text: 'Brócolis, cenoura e couve-flor, cortados e limpos.' },
    { id: 1008, name: 'Polpa de Maracujá e Manga Friô 400 g', price: 13.9, weight: 0.4, look: 'pillow mango #ffe28a #ff8a3d',
      text: 'Quatro porções de suco, sem açúcar.' },
  ] },
  { category: '1002', facts: 'Conservação: Congelado a -18 °C', items: [
    { id: 1011, name: 'Sorvete de Creme Friô 1,5 L', price: 29.9, sale: 22.9, weight: 0.8, look: 'tub ice-cream #fff3d0 #ff8fa6',
      text: 'Cremoso, com baunilha de verdade.' },
    { id: 1012, name: 'Sorvete Napolitano Friô 2 L', price: 34.9, weight: 1.1, look: 'tub soft-ice-cream #f6d9c0 #7a3b1e',
      text: 'O morango some primeiro. É assim em toda casa.' },
    { id: 1013, name: 'Açaí com Guaraná Friô 1 L', price: 32.9, club: 26.9, weight: 1, look: 'tub blueberries #d9c6ec #4a1d6e', tags: ['Vegano'],
      text: 'Grosso, do jeito que a colher para em pé.' },
  ] },
];
