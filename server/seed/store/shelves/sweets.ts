import type { Shelf } from '../shelf.ts';

// prettier-ignore
export const SWEETS: Shelf[] = [
  { category: '1101', facts: 'Conservação: Em local seco, na embalagem fechada', items: [
    { id: 1101, name: 'Biscoito Recheado de Chocolate Tuim 126 g', price: 3.49, sale: 2.79, weight: 0.13, look: 'pillow cookie #ffcf5c #5a2d16', limit: 24,
      text: 'Gire, coma o recheio, depois o resto.' },
    { id: 1102, name: 'Biscoito de Água e Sal Tuim 350 g', price: 6.49, weight: 0.35, look: 'pillow flatbread #f3e3c3 #2f5fb1', also: ['7'],
      text: 'Crocante e leve, com manteiga ou requeijão.' },
    { id: 1103, name: 'Biscoito de Polvilho Dona Lica 200 g', price: 9.9, weight: 0.2, look: 'pillow ring-biscuit #fff0bf #1f7a3d', tags: ['Sem glúten'],
      text: 'Faz barulho e faz falta.' },
    { id: 1104, name: 'Cookies com Gotas de Chocolate Jambo 60 g', price: 5.9, weight: 0.06, look: 'box cookie #f0c9a0 #7a3b1e',
      text: 'Macios por dentro, como os de casa.' },
    { id: 1105, name: 'Waffle Holandês Jambo 2 unidades', price: 8.9, weight: 0.07, look: 'pillow waffle #ffe0a8 #b4691a', notIn: ['3'],
      text: 'Recheado de caramelo. Aqueça em cima da xícara.' },
  ] },
  { category: '1102', facts: 'Conservação: Em local fresco, abaixo de 25 °C', items: [
    { id: 1111, name: 'Chocolate ao Leite Jambo 90 g', price: 7.9, sale: 5.99, weight: 0.09, look: 'bar chocolate-bar #7a3b1e #ffcf5c', limit: 20,
      text: 'Cacau da Bahia e leite, no quadradinho de sempre.', facts: 'Cacau: 35%' },
    { id: 1112, name: 'Chocolate Amargo Jambo 90 g', price: 10.9, weight: 0.09, look: 'bar chocolate-bar #3a1b14 #e4572e', tags: ['Vegano'],
      text: 'Intenso, com final de frutas secas.', facts: 'Cacau: 70%' },
    { id: 1113, name: 'Bombons Sortidos Jambo 250 g', price: 14.9, club: 11.9, weight: 0.25, look: 'box candy #c4262e #ffd54a',
      text: 'A caixa que some antes do fim do filme.' },
    { id: 1114, name: 'Paçoca Rolha Jambo 20 unidades', price: 12.9, weight: 0.3, look: 'jar peanuts #f0c36a #c4262e', tags: ['Vegano'],
      text: 'Esfarela do jeito certo.' },
    { id: 1115, name: 'Doce de Leite Sítio Claro 400 g', price: 16.9, weight: 0.55, look: 'jar custard #d9965a #2f7fd1', tags: ['Artesanal'],
      text: 'Cozido por seis horas, de colher.' },
  ] },
  { category: '1103', facts: 'Conservação: Em local seco', items: [
    { id: 1121, name: 'Balas de Fruta Jambo 600 g', price: 11.9, weight: 0.6, look: 'bag candy #ff8fa6 #b8305a',
      text: 'Morango, uva, abacaxi e a verde, de que ninguém confessa gostar.' },
    { id: 1122, name: 'Pirulito Colorido Jambo', price: 2.49, weight: 0.03, look: 'one lollipop',
      text: 'Grande, redondo e cheio de voltas.' },
    { id: 1123, name: 'Pipoca Doce Tuim 50 g', price: 3.29, weight: 0.05, look: 'pillow popcorn #ffc2d4 #c4262e',
      text: 'A do pacote rosa, crocante e caramelada.' },
    { id: 1124, name: 'Batata Frita Ondulada Tuim 140 g', price: 11.9, sale: 8.9, weight: 0.14, look: 'pillow potato #ffd54a #c4262e', also: ['15'],
      text: 'Fininha, sequinha e com sal na medida.' },
    { id: 1125, name: 'Amendoim Torrado Tuim 400 g', price: 10.9, weight: 0.4, look: 'bag peanuts #d8342c #7a1414',
      text: 'Com casca e sal, para o jogo e a conversa.' },
  ] },
];
