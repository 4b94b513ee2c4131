import { Injectable } from '@angular/core';
import type { OrderLineModel } from '../models/OrderLine.model';

/** Small calculations that store screens share. */
@Injectable({ providedIn: 'root' })
export class StoreHelperService {
  /** The reais of a price. */
  getWholeUnits(pricing: number | string): string {
    return String(Math.floor(inCents(pricing) / 100));
  }

  /** The cents of a price, always two digits. */
  getPartialUnits(pricing: number | string): string {
    return String(inCents(pricing) - Math.floor(inCents(pricing) / 100) * 100).padStart(2, '0');
  }

  /** A line's note: the option picked for the product, then the customer's own words. */
  getCustomerNote(select?: string | null, extra_comment?: string | null): string {
    return [select, extra_comment].filter(Boolean).join('|');
  }

  // This app doesn't use the members below.

  getOrderItemsQuantity(orderLines?: OrderLineModel[] | null): number {
    return (orderLines ?? []).reduce((total, line) => total + Number(line.quantity), 0);
  }
}

/** Calculated in whole cents, so that 0.995 carries over into the reais instead of showing as 0,00. */
const inCents = (pricing: number | string) => Math.round(Number((Number(pricing) * 100).toFixed(6)));
