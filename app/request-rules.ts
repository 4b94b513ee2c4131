import type { HttpInterceptorFn } from '@angular/common/http';
import { AppHttpInterceptor, WarehouseHeaderInterceptor } from '@qov/core/interceptors';
import { ApiInterceptor } from './api.interceptor';
import { EarlyAnswers } from './early-answers';

/** What every request passes on its way out, in this order. */
export const REQUEST_RULES: HttpInterceptorFn[] = [
  AppHttpInterceptor,
  ApiInterceptor,
  WarehouseHeaderInterceptor,
  EarlyAnswers,
];
