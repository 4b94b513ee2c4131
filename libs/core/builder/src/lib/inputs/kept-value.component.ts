import { Component } from '@angular/core';
import { BuilderInput } from './builder-input';

/** Names a field that this screen can't edit. Its value stays as it is. */
@Component({
  selector: 'qov-form-kept-value',
  template: `
    @if (config().label; as label) {
      <p class="form-group">{{ label }}</p>
    }
  `,
})
export class KeptValueComponent extends BuilderInput {}
