export * from './lib/btn.component';
export * from './lib/field-message.component';
export * from './lib/mask.directive';
export * from './lib/password-toggle.component';
export * from './lib/phone-input.component';
export * from './lib/taxvat-input.component';
export * from './lib/ui.module';
