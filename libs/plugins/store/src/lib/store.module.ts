import { CommonModule } from '@angular/common';
import { Component, NgModule } from '@angular/core';

/** An empty element. This app doesn't use it. */
@Component({ selector: 'plugin-store', template: '' })
export class PluginStoreComponent {}

/**
 * The store plug-in as one import. Its services live at the root: modal pages are created there, and must
 * share them with the screens that open them. This app doesn't use the module.
 */
@NgModule({ imports: [CommonModule, PluginStoreComponent], exports: [CommonModule, PluginStoreComponent] })
export class PluginStoreModule {}
