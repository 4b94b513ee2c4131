import { isCountedInPortions, isPricedByKilo } from '@qov/core/data';
import type { OrderLineModel } from '@qov/plugins/store';

/** Kilograms as staff reads them on its scales: "532g", "1.25Kg". */
export const weightText = (kilograms: number) =>
  kilograms < 1 ? `${(kilograms * 1000).toFixed()}g` : `${Number(kilograms.toFixed(3))}Kg`;

/** What the ordered units weigh together; nothing where the product has no weight. */
const orderedWeight = ({ quantity, product }: OrderLineModel) => quantity * Number(product?.weight ?? 0);

/** How much was ordered: a weight, or how many. Of what replaces another product, nothing was. */
export function getTotalQty(line: OrderLineModel): string {
  if (line.replaces) return '';
  const weight = isCountedInPortions(line.product ?? undefined) && orderedWeight(line);
  return weight ? weightText(weight) : String(line.quantity);
}

/** How much has been picked, in the finest measure that the server holds. */
export function getFulfilledQty({ product, quantity_fulfilled: picked }: OrderLineModel): string {
  if (!isPricedByKilo(product ?? undefined)) return String(Math.round(picked));
  return picked < 1 ? weightText(picked) : `${picked}Kg`;
}

/** About how much the ordered units weigh; nothing for what is not weighed. */
export function getAproxWeight(line: OrderLineModel): string {
  const weight = !line.replaces && isPricedByKilo(line.product ?? undefined) && orderedWeight(line);
  if (!weight) return '';
  return weight < 1 ? weightText(weight) : `${Number(weight.toFixed(1))}Kg`.replace('.', ',');
}
