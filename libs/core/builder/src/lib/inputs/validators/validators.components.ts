import { Component, computed, input } from '@angular/core';
import type { AbstractControl } from '@angular/forms';
import { follow } from '../../control-changes';
import type { BuilderFormFieldConfig } from '../../field-config';

/** Says below an input what is wrong with its value, once the user has been there. */
@Component({
  selector: 'qov-form-validators',
  template: `
    @if (isShown()) {
      <div class="alert alert-danger" role="alert">{{ config().label }} é obrigatório</div>
    }
  `,
})
export class BuilderFormValidatorComponent {
  readonly config = input.required<BuilderFormFieldConfig>();
  readonly input = input<AbstractControl | null>(null);

  private readonly hasFault = follow(
    this.input,
    (control) => control.invalid && (control.dirty || control.touched),
  );
  protected readonly isShown = computed(() => this.hasFault() === true);
}
