export * from './lib/admission.service';
export * from './lib/auth-options';
export * from './lib/components/abstracts/base-request-password.component';
export * from './lib/components/abstracts/base-reset-password.component';
export * from './lib/components/abstracts/base-sign-in.component';
export * from './lib/components/abstracts/base-sign-out.component';
export * from './lib/inner-path';
export * from './lib/user-document';
