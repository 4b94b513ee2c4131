import { Component, computed, input } from '@angular/core';
import type { AbstractControl, ValidationErrors } from '@angular/forms';
import { follow } from '../../control-changes';
import type { BuilderFormFieldConfig } from '../../field-config';

const TEXTS = {
  error_required: '{label} é obrigatório',
  error_min_length: '{label} deve ter no mínimo {min} letras',
  error_max_length: '{label} deve ter no máximo {max} letras',
  error_email: 'Endereço de Email inválido!',
  error_invalid: '{label} inválido',
  error_date: 'Data inválida!',
  error_match: 'Estes campos devem ser iguais!',
  error_honeypot: 'ERRO DO HONEYPOT',
};

/** The texts of errors, in the order in which they show. Other kinds get `error_invalid`, except `NAME_ERROR`. */
const TEXT_OF = new Map<string, keyof typeof TEXTS>([
  ['required', 'error_required'],
  ['minlength', 'error_min_length'],
  ['maxlength', 'error_max_length'],
  ['email', 'error_email'],
  ['invalidDate', 'error_date'],
]);
const NAME_ERROR = 'forbiddenName';

/** Shows below an input what is wrong with its value, once the user has changed the value or left the input. */
@Component({
  selector: 'qov-form-validators',
  template: `
    @if (lines(); as lines) {
      <div class="alert alert-danger" role="alert">
        @for (line of lines; track line) {
          <div>{{ line }}</div>
        }
      </div>
    }
  `,
})
export class BuilderFormValidatorComponent {
  readonly config = input.required<BuilderFormFieldConfig>();
  readonly input = input<AbstractControl | null>(null);

  private readonly fault = follow(this.input, (control) =>
    control.invalid && (control.dirty || control.touched) ? control.errors : null,
  );
  protected readonly lines = computed(() => {
    const errors = this.fault();
    return errors && this.linesOf(errors);
  });

  private linesOf(errors: ValidationErrors): string[] {
    const { label = 'Campo', validator_messages = {} } = this.config();
    const bounds = {
      label,
      min: errors.minlength?.requiredLength,
      max: errors.maxlength?.requiredLength,
    };
    const textOf = (key: keyof typeof TEXTS) => filled(validator_messages[key] || TEXTS[key], bounds);
    const lines = [...TEXT_OF].filter(([error]) => error in errors).map(([, key]) => textOf(key));
    if (NAME_ERROR in errors) lines.push(`${label} cannot be ${this.input()!.value}.`);
    if (Object.keys(errors).some((error) => !TEXT_OF.has(error) && error !== NAME_ERROR))
      lines.push(textOf('error_invalid'));
    return lines;
  }
}

/** Staff who write the messages may type the placeholders in small or capital letters. */
const filled = (text: string, values: Record<string, unknown>) =>
  text.replace(/\{(label|min|max)\}/gi, (_whole, name: string) => String(values[name.toLowerCase()] ?? ''));
