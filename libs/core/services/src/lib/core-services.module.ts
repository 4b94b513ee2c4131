/*
 * Binds the data store, the sign-in strategy and the role source for the app, and refuses to be
 * created again below an injector that already has the module.
 */
import { inject, NgModule, type ModuleWithProviders, type Provider } from '@angular/core';
import { RoleProvider } from './admin';
import { AUTH_STRATEGIES, ROLE_SOURCE } from './auth';
import { BrevaneDataStore } from './data-store/brevane-data-store';
import { LoginStrategy } from './login-strategy';
import { throwIfAlreadyLoaded } from './module-import-guard';

/**
 * The decorator and `forRoot` share this list, so both ways of importing provide the same.
 */
const CORE_SERVICES: Provider[] = [
  BrevaneDataStore,
  { provide: AUTH_STRATEGIES, useValue: [LoginStrategy.setup({ name: 'email' })] },
  { provide: ROLE_SOURCE, useExisting: RoleProvider },
];

/** Puts the core services in place, once for the whole app. */
@NgModule({ providers: CORE_SERVICES })
export class CoreServicesModule {
  constructor() {
    throwIfAlreadyLoaded(
      inject(CoreServicesModule, { optional: true, skipSelf: true }),
      'CoreServicesModule',
    );
  }

  static forRoot(): ModuleWithProviders<CoreServicesModule> {
    return { ngModule: CoreServicesModule, providers: CORE_SERVICES };
  }
}
