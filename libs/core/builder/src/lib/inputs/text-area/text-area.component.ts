import { Component, computed } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { BuilderInput } from '../builder-input';
import { InputFrameComponent } from '../input-frame.component';
import { ToldStateDirective } from '../told-state.directive';
import { TypedTextDirective } from '../text/typed-text.directive';
import { LongestTextDirective } from './longest-text.directive';

interface TextAreaOptions {
  rows?: number;
  cols?: number;
  /** The most characters that the server takes. */
  maxlength?: number;
}

/** A `<textarea>`, for texts of several lines. */
@Component({
  selector: 'qov-form-textarea',
  imports: [
    InputFrameComponent,
    LongestTextDirective,
    ReactiveFormsModule,
    ToldStateDirective,
    TypedTextDirective,
  ],
  template: `
    <qov-input-frame [config]="config()" [control]="control()" [inputId]="inputId">
      <textarea
        qovTypedText
        class="form-control"
        [id]="inputId"
        [isLocked]="!!config().disabled"
        [placeholder]="config().placeholder ?? ''"
        [attr.rows]="options()?.rows"
        [attr.cols]="options()?.cols"
        [qovLongestText]="options()?.maxlength"
        [attr.aria-describedby]="inputId + '-messages'"
        [formControl]="control()"
      ></textarea>
    </qov-input-frame>
  `,
  styles: `
    /* The global form-sheet.css gives every input the full width. */
    textarea[cols] {
      width: auto;
      max-width: 100%;
    }
  `,
})
export class BuilderFormTextAreaComponent extends BuilderInput {
  protected readonly options = computed(() => this.config().options as TextAreaOptions | undefined);
}
