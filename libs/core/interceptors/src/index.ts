export * from './lib/app-http.interceptor';
export * from './lib/warehouse-header.interceptor';
