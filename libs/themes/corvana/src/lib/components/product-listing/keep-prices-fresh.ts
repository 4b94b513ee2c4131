import { DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { InventoryService, type ProductModel } from '@qov/plugins/store';
import { afterLongAbsence } from '../../kit';

/** Renews stock and prices of a page's products when the page is in sight again after a long absence. */
export function keepPricesFresh(products: () => ProductModel[]): void {
  const stock = inject(InventoryService);
  const destroyRef = inject(DestroyRef);
  afterLongAbsence(() => stock.renew(products()).pipe(takeUntilDestroyed(destroyRef)).subscribe());
}
