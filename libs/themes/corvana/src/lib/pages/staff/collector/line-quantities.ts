import { isCountedInPortions, isPricedByKilo, orderedWeight } from '@qov/core/data';
import { inReais } from '@qov/core/services';
import type { OrderLineModel } from '@qov/plugins/store';

/** Kilograms as staff reads them on its scales: "532g", "1.25Kg". */
export const weightText = (kilograms: number) =>
  kilograms < 1 ? `${(kilograms * 1000).toFixed()}g` : `${Number(kilograms.toFixed(3))}Kg`;

/** The ordered weight or number of units; empty for a replacement, which the customer never ordered. */
export function getTotalQty(line: OrderLineModel): string {
  if (line.replaces) return '';
  const weight = isCountedInPortions(line.sold) && orderedWeight(line);
  return weight ? weightText(weight) : String(line.quantity);
}

/** How much has been picked: a number of units, or a weight. */
export function getFulfilledQty({ sold, quantity_fulfilled: picked }: OrderLineModel): string {
  if (!isPricedByKilo(sold)) return String(Math.round(picked));
  return picked < 1 ? weightText(picked) : `${picked}Kg`;
}

/** How much the collector has to put back when the line leaves the order; empty if nothing was picked. */
export function amountToPutBack({ sold, quantity_fulfilled: picked }: OrderLineModel): string {
  if (!picked) return '';
  return isPricedByKilo(sold) ? weightText(picked) : `${Math.round(picked)} unid.`;
}

/** The approximate weight of the ordered units; empty for products that are not priced by the kilogram. */
export function getAproxWeight(line: OrderLineModel): string {
  const weight = !line.replaces && isPricedByKilo(line.sold) && orderedWeight(line);
  if (!weight) return '';
  return weight < 1 ? weightText(weight) : `${Number(weight.toFixed(1))}Kg`.replace('.', ',');
}

/**
 * A warning with the cost of a picked weight, shown before the collector confirms it; empty up to twice the ordered
 * weight. Grams are easily typed as kilograms. Of a product that staff has added, the customer has ordered nothing.
 */
export function excessText(line: OrderLineModel, picked: number, isAdded: boolean): string {
  const ordered = isAdded ? 0 : orderedWeight(line);
  if (!isPricedByKilo(line.sold) || picked <= 2 * ordered) return '';
  const weight = weightText(ordered);
  const wish = isCountedInPortions(line.sold) ? weight : `${line.quantity} unid. (${weight})`;
  // In Portuguese the plural begins at 2. Less than a kilogram is written in grams.
  const verb = picked >= 1 && picked < 2 ? 'custa' : 'custam';
  const cost = `${weightText(picked)} ${verb} ${inReais(line.unit_price * picked)}.`;
  return ordered ? `O cliente pediu ${wish}. ${cost}` : cost;
}
