import type { Shelf } from '../shelf.ts';

// prettier-ignore
export const BARBECUE: Shelf[] = [
  { category: '1501', items: [
    { id: 1501, name: 'Carvão Vegetal Zé Brasa 5 kg', price: 34.9, sale: 27.9, weight: 5, look: 'sack fire #2d3932 #ffb02e', limit: 10,
      text: 'Pedaços grandes, que acendem fácil e duram a festa.', facts: 'Rende: 10 kg de carne' },
    { id: 1502, name: 'Sal Grosso para Churrasco Zé Brasa 1 kg', price: 4.99, weight: 1, look: 'bag salt #c4262e #3a1414',
      text: 'Grão médio, que tempera sem salgar demais.' },
    { id: 1503, name: 'Gelo em Cubos Serra Miúda 5 kg', price: 14.9, weight: 5, look: 'pillow ice #cfeaff #2f7fd1', also: ['604'],
      text: 'De água filtrada. Entregamos em sacola térmica.', facts: 'Conservação: Congelado' },
  ] },
  { category: '1502', items: [
    { id: 1504, name: 'Pão de Alho Tradicional Dona Lica 400 g', price: 16.9, club: 13.9, weight: 0.4, look: 'tray baguette-bread #c4262e', also: ['3'],
      text: 'Recheado até a ponta. Cinco minutos de cada lado.', facts: 'Conservação: Refrigerado' },
    { id: 1505, name: 'Espetinho de Frango com Bacon Seu Juca 8 unidades', price: 32.9, weight: 0.6, look: 'tray skewer #3a2a20',
      text: 'Prontos para a grelha.', facts: 'Conservação: Refrigerado de 0 a 4 °C' },
  ] },
];
