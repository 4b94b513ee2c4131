export * from './direction-switch.component';
export * from './footer/footer.component';
export * from './header/header.component';
export * from './search-input.component';
export * from './theme-settings.component';
export * from './theme-switcher.component';
export * from './two-value-switch.component';
