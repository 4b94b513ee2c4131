import type { HttpInterceptorFn } from '@angular/common/http';
import { chosenWarehouseId } from '@qov/core/data';
import { goesToApi } from '@qov/core/services';

/** Tells the API in which store the customer shops. */
export const WarehouseHeaderInterceptor: HttpInterceptorFn = (request, next) => {
  // Read from storage: the cart service sends its own requests through here, so injecting it would be circular.
  const warehouse = chosenWarehouseId();
  return next(
    warehouse && goesToApi(request.url)
      ? request.clone({ setHeaders: { 'X-Warehouse': warehouse } })
      : request,
  );
};
