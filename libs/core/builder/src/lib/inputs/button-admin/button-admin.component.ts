/*
 * Shows a button that hands its field, form, data store and toaster to a function found in the
 * field's options. `followForm` derives from the same field and form when the button is disabled
 * and when its face shows the spinner.
 */
import { Component, computed, inject } from '@angular/core';
import { BrevaneDataStore } from '@qov/core/services';
import { BuilderInput } from '../builder-input';
import { ButtonFaceComponent } from '../button/button-face.component';
import { followForm } from '../button/form-state';
import { Toaster } from './toaster.service';

/** A button that calls the `handler` of its field's options. Without a `form_type` it also submits the form. */
@Component({
  selector: 'qov-form-button-admin',
  imports: [ButtonFaceComponent],
  template: `
    <div class="form-group">
      <button
        [attr.type]="options()?.form_type"
        [class]="'btn ' + (config().element_class ?? '')"
        [disabled]="form.isDisabled()"
        (click)="run()"
      >
        <qov-button-face [label]="config().label" [isSubmitting]="form.isSubmitting()" />
      </button>
    </div>
  `,
})
export class BuilderFormButtonAdminComponent extends BuilderInput {
  private readonly dataStore = inject(BrevaneDataStore);
  private readonly toaster = inject(Toaster);

  protected readonly form = followForm(this.config, this.group);
  protected readonly options = computed(
    () => this.config().options as { form_type?: string; handler?: unknown } | undefined,
  );

  protected run(): void {
    const handler = this.options()?.handler;
    // The cast in `options` checks nothing at run time, so a missing handler or one that is not a
    // function is passed over here.
    if (typeof handler !== 'function') return;
    const { dataStore, toaster } = this;
    // Field and form are read at the click, because another one may have been bound since the
    // button was created.
    handler({ config: this.config(), group: this.group(), dataStore, toaster });
  }
}
