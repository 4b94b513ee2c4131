import { Component, ViewEncapsulation } from '@angular/core';

/** Applies the styles of forms to its content, for screens that lay out their fields themselves. */
@Component({
  selector: 'qov-form-sheet',
  template: '<ng-content />',
  encapsulation: ViewEncapsulation.None,
  host: { class: 'qov-form-sheet' },
  styleUrl: '../../../shared/src/form-sheet.css',
})
export class FormSheetComponent {}
