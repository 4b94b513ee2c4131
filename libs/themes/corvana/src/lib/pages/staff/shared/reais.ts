/** Formats an amount of money: "R$ 25,00". */
export const reais = new Intl.NumberFormat('pt-BR', { style: 'currency', currency: 'BRL' });
