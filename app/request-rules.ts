import type { HttpInterceptorFn } from '@angular/common/http';
import { AppHttpInterceptor, WarehouseHeaderInterceptor } from '@qov/core/interceptors';
import { ApiInterceptor } from './api.interceptor';
import { EarlyAnswers } from './early-answers';

/** The interceptors of every request, in their order. */
export const REQUEST_RULES: HttpInterceptorFn[] = [
  AppHttpInterceptor,
  ApiInterceptor,
  WarehouseHeaderInterceptor,
  EarlyAnswers,
];
