import { Component } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { BuilderInput } from '../builder-input';
import { InputFrameComponent } from '../input-frame.component';

/** The browser's own choice of colours, which writes them as "#1a7f37". */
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
        (click)="makeRoom(box)"
      />
    </qov-input-frame>
  `,
})
export class BuilderFormColorPickerComponent extends BuilderInput {
  /**
   * Where nothing is chosen, browsers take the box for black, and black for no change. So its choice begins
   * with a colour beside it that nobody looks for.
   */
  protected makeRoom(box: HTMLInputElement): void {
    if (!this.value()) box.value = '#010101';
  }
}
