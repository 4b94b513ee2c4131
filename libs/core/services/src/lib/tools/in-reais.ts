/**
 * An amount of money, which the server may send as text: "R$ 25,00". No shared formatter: making the first one takes a
 * slow phone 100 ms, and this file loads at the start.
 */
export const inReais = (sum: number): string =>
  Number(sum).toLocaleString('pt-BR', { style: 'currency', currency: 'BRL' });
