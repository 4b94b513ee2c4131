/*
 * Imports the module into the root injector and again into a child of it, where the constructor
 * finds the first instance and throws.
 */
import { createEnvironmentInjector, EnvironmentInjector, importProvidersFrom } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { CoreServicesModule } from './core-services.module';

it('CoreServicesModule refuses a second import below the first', () => {
  TestBed.configureTestingModule({ imports: [CoreServicesModule] });
  const importAgain = () =>
    createEnvironmentInjector([importProvidersFrom(CoreServicesModule)], TestBed.inject(EnvironmentInjector));
  expect(importAgain).toThrow(/^CoreServicesModule has already been loaded/);
});
