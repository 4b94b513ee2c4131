import { Component } from '@angular/core';
import { BuilderInput } from '../builder-input';
import { ButtonFaceComponent } from './button-face.component';
import { followForm } from './form-state';

/** Submits the form that it stands in. */
@Component({
  selector: 'qov-form-button',
  imports: [ButtonFaceComponent],
  template: `
    <div class="form-group">
      <button type="submit" [class]="'btn ' + (config().element_class ?? '')" [disabled]="form.isDisabled()">
        <qov-button-face [label]="config().label" [isSubmitting]="form.isSubmitting()" />
      </button>
    </div>
  `,
})
export class BuilderFormButtonComponent extends BuilderInput {
  protected readonly form = followForm(this.config, this.group);
}
