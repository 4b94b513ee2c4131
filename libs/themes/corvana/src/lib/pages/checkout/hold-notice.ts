/** As short as can be, but a tenth of ten reais keeps its zero. */
const SUM = new Intl.NumberFormat('pt-BR', { minimumIntegerDigits: 2, maximumFractionDigits: 2 });

/** Tells whoever pays by card of the amount held above the total until everything is weighed. */
export function holdNotice(total: number, extra: number): string {
  const share = extra > 20 ? '10%' : 'R$20,00';
  return (
    `faremos um cobrança em seu cartão no valor de R$${SUM.format(total + extra)} (${share} acima do total) para o ajuste de pesos. ` +
    'Essa diferença será devolvida no final do processamento de seu pedido; o estorno pode levar até 7 dias. ' +
    'Caso preferir pode pagar na entrega/retirada sem essa diferença de valor'
  );
}
