import { NgModule } from '@angular/core';
import { UiBtnComponent } from './btn.component';
import { UiPhoneInputComponent } from './phone-input.component';
import { UiTaxvatInputComponent } from './taxvat-input.component';

export const UI_COMPONENTS = [UiTaxvatInputComponent, UiPhoneInputComponent, UiBtnComponent];

/** The components as one import. This app doesn't use it. */
@NgModule({ imports: UI_COMPONENTS, exports: UI_COMPONENTS })
export class UiModule {}
