import { Injectable } from '@angular/core';

@Injectable({ providedIn: 'root' })
export class NumberToolsService {
  /** The digits stay a text, for a postal code may begin with zeros. */
  getNumbersFromString(text: string): string {
    return text.replace(/[^0-9]/g, '');
  }

  /** Unrounded, for a list price above zero. */
  getPercentageBetweenPrices(list_price: number, sale_price: number): number {
    return ((list_price - sale_price) / list_price) * 100;
  }
}
