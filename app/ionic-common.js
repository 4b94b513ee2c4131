// Replaces Ionic's file of the same exports in the build (`fileReplacements` in angular.json). That one exports name by
// name, which makes the bundler load every exported file at the start, and Angular's forms with them.
export * from '../node_modules/@ionic/angular/dist/common/directives/control-value-accessors/value-accessor.js';
export * from '../node_modules/@ionic/angular/dist/common/directives/navigation/back-button.js';
export * from '../node_modules/@ionic/angular/dist/common/directives/navigation/nav-params.js';
export * from '../node_modules/@ionic/angular/dist/common/directives/navigation/nav.js';
export * from '../node_modules/@ionic/angular/dist/common/directives/navigation/router-link-delegate.js';
export * from '../node_modules/@ionic/angular/dist/common/directives/navigation/router-outlet.js';
export * from '../node_modules/@ionic/angular/dist/common/directives/navigation/tabs.js';
export * from '../node_modules/@ionic/angular/dist/common/overlays/modal.js';
export * from '../node_modules/@ionic/angular/dist/common/overlays/popover.js';
export * from '../node_modules/@ionic/angular/dist/common/providers/angular-delegate.js';
export * from '../node_modules/@ionic/angular/dist/common/providers/config.js';
export * from '../node_modules/@ionic/angular/dist/common/providers/dom-controller.js';
export * from '../node_modules/@ionic/angular/dist/common/providers/menu-controller.js';
export * from '../node_modules/@ionic/angular/dist/common/providers/nav-controller.js';
export * from '../node_modules/@ionic/angular/dist/common/providers/platform.js';
export * from '../node_modules/@ionic/angular/dist/common/utils/overlay.js';
export * from '../node_modules/@ionic/angular/dist/common/utils/proxy.js';
export * from '../node_modules/@ionic/angular/dist/common/utils/routing.js';
export * from '../node_modules/@ionic/angular/dist/common/utils/util.js';
