/*
 * Gathers the building blocks of back office screens into one NgModule, and supplies the services
 * and theme options behind them. The blocks are both imported and exported, so a screen that
 * imports `ThemeModule` can use them in its own templates. The services come only with
 * `forRoot()`, which keeps them out of plain imports.
 */
import { CommonModule } from '@angular/common';
import { NgModule, type ModuleWithProviders } from '@angular/core';
import { FormsModule, ReactiveFormsModule } from '@angular/forms';
import { RouterModule } from '@angular/router';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NgSelectModule } from '@ng-select/ng-select';
import { CoreAuthModule } from '@qov/core/auth/components';
import {
  GrantedDirective,
  MenuComponent,
  MenuService,
  SearchComponent,
  SidebarComponent,
  SidebarService,
  TabComponent,
  TabSetComponent,
  THEME_OPTIONS,
  ThemeService,
  UserComponent,
} from '../kit';
import {
  DirectionSwitchComponent,
  FooterComponent,
  HeaderComponent,
  SearchInputComponent,
  ThemeSettingsComponent,
  ThemeSwitcherComponent,
  TwoValueSwitchComponent,
} from './components';
import { CapitalizePipe, PluralPipe, RoundPipe, TimingPipe } from './display.pipes';
import {
  OneColumnLayoutComponent,
  SampleLayoutComponent,
  ThreeColumnsLayoutComponent,
  TwoColumnsLayoutComponent,
} from './layouts/layouts.component';
import { THEMES } from './styles/themes';

const BASE = [CommonModule, FormsModule, ReactiveFormsModule, RouterModule];
const KIT = [
  GrantedDirective,
  IonIcon,
  MenuComponent,
  NgSelectModule,
  SearchComponent,
  SidebarComponent,
  TabComponent,
  TabSetComponent,
  UserComponent,
];
const SHELL = [
  DirectionSwitchComponent,
  FooterComponent,
  HeaderComponent,
  OneColumnLayoutComponent,
  SampleLayoutComponent,
  SearchInputComponent,
  ThemeSettingsComponent,
  ThemeSwitcherComponent,
  ThreeColumnsLayoutComponent,
  TwoColumnsLayoutComponent,
  TwoValueSwitchComponent,
];
const PIPES = [CapitalizePipe, PluralPipe, RoundPipe, TimingPipe];
/**
 * One list serves both `imports` and `exports`, because a module must import a standalone
 * component before it can export it. A block added to one of the lists above reaches the screens
 * without further steps.
 */
const BLOCKS = [...BASE, ...KIT, CoreAuthModule, ...SHELL, ...PIPES];

/**
 * The components, directives and pipes for screens of the back office. The application that shows them imports
 * `forRoot()`.
 */
@NgModule({ imports: BLOCKS, exports: BLOCKS })
export class ThemeModule {
  /**
   * These three services have no `providedIn`, so injecting them fails without this call. Call it
   * once, at the root: a second call in a lazily loaded part would create separate sidebar states,
   * home entry and theme there.
   */
  static forRoot(): ModuleWithProviders<ThemeModule> {
    // `start` must name an entry of `THEMES`, as `ThemeService` needs a theme from its first
    // moment.
    return {
      ngModule: ThemeModule,
      providers: [
        MenuService,
        SidebarService,
        ThemeService,
        { provide: THEME_OPTIONS, useValue: { start: 'dark', themes: THEMES } },
      ],
    };
  }
}
