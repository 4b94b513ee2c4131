import { Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { StateService } from '@qov/core/services';
import { ChoiceIconsComponent } from './choice-icons.component';
import { DirectionSwitchComponent } from './direction-switch.component';

/** Sets the layout's columns, the side of its menu, and its writing direction. */
@Component({
  selector: 'qov-theme-settings',
  imports: [ChoiceIconsComponent, DirectionSwitchComponent],
  template: `
    <h3>LAYOUTS</h3>
    <qov-choice-icons [choices]="layouts()" [chosen]="layout()" (choose)="state.setLayoutState($event)" />
    <h3>SIDEBAR</h3>
    <qov-choice-icons [choices]="sidebars()" [chosen]="sidebar()" (choose)="state.setSidebarState($event)" />
    <qov-direction-switch vertical />
  `,
  host: { lang: 'en' },
})
export class ThemeSettingsComponent {
  protected readonly state = inject(StateService);
  protected readonly layouts = toSignal(this.state.getLayoutStates(), { requireSync: true });
  protected readonly layout = toSignal(this.state.onLayoutState(), { requireSync: true });
  protected readonly sidebars = toSignal(this.state.getSidebarStates(), { requireSync: true });
  protected readonly sidebar = toSignal(this.state.onSidebarState(), { requireSync: true });
}
