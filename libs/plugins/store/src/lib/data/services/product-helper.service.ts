import { Injectable } from '@angular/core';
import type { ProductModel } from '../models/Product.model';

/** Texts about a product. */
@Injectable({ providedIn: 'root' })
export class ProductHelperService {
  /** The weight of one unit, such as "500g" or "1,25Kg"; empty if the product has no valid weight. */
  getUnitWeight({ weight }: Pick<ProductModel, 'weight'>): string {
    if (!weight) return '';
    const text = String(weight);
    const decimal = text.includes('.') ? text : text.replace(',', '.');
    const kilograms = Number(decimal.replace(/[^\d.]/g, ''));
    if (Number.isNaN(kilograms)) return '';
    return kilograms < 1 ? `${Math.round(kilograms * 1000)}g` : `${String(kilograms).replace('.', ',')}Kg`;
  }
}
