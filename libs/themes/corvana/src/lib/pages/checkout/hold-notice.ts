import { inReais } from '@qov/core/services';

/** Tells a customer who pays in the app how much more than the total is charged until the goods are weighed. */
export function holdNotice(total: number, extra: number, isByCard: boolean): string {
  const share = extra > 20 ? '10%' : inReais(20);
  const place = isByCard ? ' em seu cartão' : '';
  return (
    `Faremos uma cobrança${place} no valor de ${inReais(total + extra)} (${share} acima do total) para o ajuste de pesos. ` +
    'Essa diferença será devolvida no final do processamento de seu pedido; o estorno pode levar até 7 dias. ' +
    'Caso prefira, pode pagar na entrega/retirada sem essa diferença de valor.'
  );
}
