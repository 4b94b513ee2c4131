/** The back office's screens for signing in and out. Not part of `index.ts`, so that no customer loads them. */
export * from './lib/auth-block/auth-block.component';
export * from './lib/auth.component';
export * from './lib/core-auth.module';
export * from './lib/login/login.component';
export * from './lib/logout/logout.component';
export * from './lib/request-password/request-password.component';
export * from './lib/reset-password/reset-password.component';
