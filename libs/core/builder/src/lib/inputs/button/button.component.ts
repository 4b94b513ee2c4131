import { Component, computed } from '@angular/core';
import { uploadsOf } from '../../form-uploads';
import { BuilderInput } from '../builder-input';
import { ButtonFaceComponent } from './button-face.component';
import { followForm } from './form-state';

/** Submits the form that it stands in. */
@Component({
  selector: 'qov-form-button',
  imports: [ButtonFaceComponent],
  template: `
    <div class="form-group">
      <button
        type="submit"
        [class]="'btn ' + (config().element_class ?? '')"
        [disabled]="form.isDisabled() || isBusy()"
      >
        <qov-button-face [label]="config().label" [isSubmitting]="isBusy()" />
      </button>
    </div>
  `,
})
export class BuilderFormButtonComponent extends BuilderInput {
  protected readonly form = followForm(this.config, this.group);
  /** Uploads count too: the form would be sent without their files. */
  protected readonly isBusy = computed(() => this.form.isSubmitting() || uploadsOf(this.group()).busy());
}
