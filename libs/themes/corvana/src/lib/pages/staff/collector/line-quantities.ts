import { isCountedInPortions, isPricedByKilo } from '@qov/core/data';
import type { OrderLineModel } from '@qov/plugins/store';

/** Kilograms as staff reads them on its scales: "532g", "1.25Kg". */
export const weightText = (kilograms: number) =>
  kilograms < 1 ? `${(kilograms * 1000).toFixed()}g` : `${Number(kilograms.toFixed(3))}Kg`;

/** The weight of all ordered units together, in kilograms; 0 for a product without a weight. */
const orderedWeight = ({ quantity, product }: OrderLineModel) => quantity * Number(product?.weight ?? 0);

/** The ordered weight or number of units; empty for a replacement, which the customer never ordered. */
export function getTotalQty(line: OrderLineModel): string {
  if (line.replaces) return '';
  const weight = isCountedInPortions(line.product ?? undefined) && orderedWeight(line);
  return weight ? weightText(weight) : String(line.quantity);
}

/** How much has been picked: a number of units, or a weight. */
export function getFulfilledQty({ product, quantity_fulfilled: picked }: OrderLineModel): string {
  if (!isPricedByKilo(product ?? undefined)) return String(Math.round(picked));
  return picked < 1 ? weightText(picked) : `${picked}Kg`;
}

/** The approximate weight of the ordered units; empty for products that are not priced by the kilogram. */
export function getAproxWeight(line: OrderLineModel): string {
  const weight = !line.replaces && isPricedByKilo(line.product ?? undefined) && orderedWeight(line);
  if (!weight) return '';
  return weight < 1 ? weightText(weight) : `${Number(weight.toFixed(1))}Kg`.replace('.', ',');
}
