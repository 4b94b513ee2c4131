import { Component } from '@angular/core';
import { BuilderInput } from '../builder-input';

/** A text between the fields. */
@Component({
  selector: 'qov-form-label',
  template: `
    <div class="form-group">
      <p [class]="config().element_class">{{ config().label }}</p>
    </div>
  `,
})
export class BuilderFormLabelComponent extends BuilderInput {}
