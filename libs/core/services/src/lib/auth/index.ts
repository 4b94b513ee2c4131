export * from './access-list';
export type * from './auth-result';
export * from './auth-strategy';
export * from './auth-token';
export * from './auth.service';
export * from './token-storage';
