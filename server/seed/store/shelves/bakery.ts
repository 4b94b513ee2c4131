import type { Shelf } from '../shelf.ts';

// prettier-ignore
export const BAKERY: Shelf[] = [
  { category: '301', facts: 'Conservação: Em local seco, no saco fechado', items: [
    { id: 301, name: 'Pão Francês Fresquinho', price: 16.9, sale: 14.9, step: 0.05, look: 'pile baguette-bread', also: ['7'], choice: 'casca', limit: 5,
      text: 'Fornadas das 6 às 20 horas. Casca que estala, miolo macio.' },
    { id: 302, name: 'Pão de Forma Tradicional Dona Lica 500 g', price: 9.9, weight: 0.5, look: 'pillow bread #ffe2a8 #e4572e', also: ['7'],
      text: 'Fatias macias, do tamanho da torradeira.' },
    { id: 303, name: 'Pão Integral com Grãos Dona Lica 450 g', price: 13.9, club: 10.9, weight: 0.45, look: 'pillow bread #d9c49a #5a7a2e', also: ['7'], tags: ['Integral'],
      text: 'Farinha integral, linhaça, girassol e aveia.' },
    { id: 304, name: 'Croissant Amanteigado', price: 7.5, weight: 0.08, look: 'pair croissant', also: ['7'],
      text: 'Massa folhada de verdade, com manteiga e dois dias de descanso.' },
    { id: 305, name: 'Pão de Queijo Assado', price: 49.9, step: 0.1, look: 'pile cheese-bread', also: ['7'], tags: ['Sem glúten'],
      text: 'Polvilho azedo e queijo curado, quentinho a cada meia hora.' },
    { id: 306, name: 'Pão para Hambúrguer Dona Lica 4 unidades', price: 8.9, weight: 0.2, look: 'pillow hamburger #ffcf5c #7a1f0c', also: ['15'],
      text: 'Com gergelim e miolo firme, que não desmancha no molho.' },
    { id: 307, name: 'Pão Sírio Dona Lica 320 g', price: 7.9, weight: 0.32, look: 'pillow flatbread #f3e3c3 #1f7a3d', soldOut: ['3'],
      text: 'Fininho, para enrolar, rechear ou virar torradinha.' },
  ] },
  { category: '302', facts: 'Conservação: Refrigerado, até 3 dias', items: [
    { id: 311, name: 'Bolo de Aniversário de Chocolate 1 kg', price: 69.9, weight: 1, look: 'one birthday-cake', choice: 'recheio', extras: [1, 2],
      text: 'Feito na loja no dia da entrega. Serve dez pessoas, ou seis com vontade.' },
    { id: 312, name: 'Torta de Morango Fatia', price: 14.9, weight: 0.15, look: 'one shortcake',
      text: 'Massa leve, creme e morango fresco.' },
    { id: 313, name: 'Sonho de Creme', price: 6.9, sale: 4.9, weight: 0.1, look: 'pair doughnut',
      text: 'Frito na hora e coberto de chocolate, com muito recheio.' },
    { id: 314, name: 'Pudim de Leite Condensado', price: 12.9, weight: 0.18, look: 'one custard',
      text: 'Sem furinhos, com calda de caramelo.' },
    { id: 315, name: 'Bolinho de Confeitaria Colorido', price: 8.9, weight: 0.09, look: 'one cupcake',
      text: 'Baunilha com cobertura de framboesa.' },
  ] },
  { category: '303', facts: 'Conservação: Consumir no mesmo dia', items: [
    { id: 321, name: 'Esfiha de Carne', price: 5.9, weight: 0.09, look: 'pair dumpling',
      text: 'Massa macia e recheio úmido, com limão e hortelã.' },
    { id: 322, name: 'Sanduíche Natural de Frango 180 g', price: 13.9, weight: 0.18, look: 'one sandwich',
      text: 'Pão de forma, frango desfiado, cenoura e requeijão.' },
    { id: 323, name: 'Pizza de Muçarela Assada Fatia', price: 9.9, weight: 0.16, look: 'one pizza',
      text: 'Massa fina, saída do forno de pedra.' },
  ] },
];
