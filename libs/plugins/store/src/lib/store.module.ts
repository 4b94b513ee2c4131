import { CommonModule } from '@angular/common';
import { Component, NgModule } from '@angular/core';

@Component({ selector: 'plugin-store', template: '' })
export class PluginStoreComponent {}

/**
 * The store plug-in as one import. Its services live at the root: modal pages are created there, and must
 * share them with the screens that open them.
 */
@NgModule({ imports: [CommonModule, PluginStoreComponent], exports: [CommonModule, PluginStoreComponent] })
export class PluginStoreModule {}
