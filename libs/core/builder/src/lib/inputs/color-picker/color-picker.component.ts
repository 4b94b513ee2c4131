import { Component } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { BuilderInput } from '../builder-input';
import { InputFrameComponent } from '../input-frame.component';

/** The browser's own colour picker, which writes colours as "#1a7f37". */
@Component({
  selector: 'qov-form-color-picker',
  imports: [InputFrameComponent, ReactiveFormsModule],
  styleUrl: './color-picker.component.css',
  template: `
    <qov-input-frame [config]="config()" [control]="control()" [inputId]="inputId">
      <input
        #box
        type="color"
        class="form-control"
        [class.is-unset]="!value()"
        [id]="inputId"
        [attr.aria-describedby]="inputId + '-messages'"
        [formControl]="control()"
        (click)="startNextToBlack(box)"
      />
    </qov-input-frame>
  `,
})
export class BuilderFormColorPickerComponent extends BuilderInput {
  /**
   * An `<input type="color">` without a value counts as black, so picking black would be no change to the
   * browser. The picker therefore starts with a colour next to black.
   */
  protected startNextToBlack(box: HTMLInputElement): void {
    if (!this.value()) box.value = '#010101';
  }
}
