/** For example "05", "12,5" and "120,25". */
const SUM = new Intl.NumberFormat('pt-BR', { minimumIntegerDigits: 2, maximumFractionDigits: 2 });

/** Tells a customer who pays by card how much is held above the total until the goods are weighed. */
export function holdNotice(total: number, extra: number): string {
  const share = extra > 20 ? '10%' : 'R$20,00';
  return (
    `faremos um cobrança em seu cartão no valor de R$${SUM.format(total + extra)} (${share} acima do total) para o ajuste de pesos. ` +
    'Essa diferença será devolvida no final do processamento de seu pedido; o estorno pode levar até 7 dias. ' +
    'Caso preferir pode pagar na entrega/retirada sem essa diferença de valor'
  );
}
