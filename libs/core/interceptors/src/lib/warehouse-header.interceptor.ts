import type { HttpInterceptorFn } from '@angular/common/http';
import { chosenWarehouseId } from '@qov/core/data';
import { goesToApi } from '@qov/core/services';

/** Tells the API in which store the customer shops. */
export const WarehouseHeaderInterceptor: HttpInterceptorFn = (request, next) => {
  // Not asked of the cart, whose own requests pass here.
  const warehouse = chosenWarehouseId();
  return next(
    warehouse && goesToApi(request.url)
      ? request.clone({ setHeaders: { 'X-Warehouse': warehouse } })
      : request,
  );
};
