import type { Item } from '../shelf.ts';

/** Extras that go with another product and are never sold alone. */
// prettier-ignore
export const EXTRAS: Item[] = [
  { id: 1, name: 'Vela de Aniversário', price: 4.9, weight: 0.02, look: 'one candle', text: 'Para soprar e fazer um pedido.' },
  { id: 2, name: 'Lança-confete', price: 9.9, weight: 0.08, look: 'one party-popper', text: 'Papel colorido para a hora do parabéns.' },
  { id: 3, name: 'Embalagem para Presente', price: 6.9, weight: 0.05, look: 'one wrapped-gift', text: 'Caixa, laço e cartão.' },
  { id: 4, name: 'Saco de Gelo 2 kg', price: 7.9, weight: 2, look: 'one ice', text: 'Para a bebida chegar gelada.' },
];
