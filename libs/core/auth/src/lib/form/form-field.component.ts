import {
  afterNextRender,
  booleanAttribute,
  Component,
  computed,
  type ElementRef,
  input,
  viewChild,
} from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';
import { switchMap } from 'rxjs';
import type { TextField } from './text-field';

let count = 0;

/** A text field with its label as the placeholder. Its error shows below it once the user has left the field. */
@Component({
  selector: 'qov-form-field',
  imports: [ReactiveFormsModule],
  template: `
    @let field = of();
    <input
      #box
      class="form-control"
      [name]="field.name"
      [attr.aria-label]="field.label"
      [type]="field.type ?? 'text'"
      [attr.autocomplete]="field.autocomplete"
      [attr.autocapitalize]="field.autocapitalize ?? 'none'"
      [formControl]="field.control"
      [placeholder]="field.placeholder ?? field.label"
      [attr.aria-invalid]="isWrong()"
      [attr.aria-describedby]="problem() && problemId"
      (input)="trim()"
    />
    @if (problem(); as text) {
      <p class="alert alert-danger" [id]="problemId">{{ text }}</p>
    }
  `,
  host: { class: 'form-group', style: 'display: block' },
})
export class FormFieldComponent {
  readonly of = input.required<TextField>();
  /** Whether this is the form's first field, which gets the focus. */
  readonly first = input(false, { transform: booleanAttribute });

  private readonly box = viewChild.required<ElementRef<HTMLInputElement>>('box');
  private readonly events = toSignal(toObservable(this.of).pipe(switchMap(({ control }) => control.events)));

  protected readonly problemId = `qov-field-problem-${count++}`;
  private readonly errors = computed(() => {
    this.events();
    const { touched, errors } = this.of().control;
    return touched ? Object.keys(errors ?? {}) : undefined;
  });
  protected readonly isWrong = computed(() => !!this.errors()?.length);
  protected readonly problem = computed(() => {
    const errors = this.errors();
    const { problems, notice } = this.of();
    return errors && (errors.length ? problems[errors[0]!] : notice?.());
  });

  constructor() {
    afterNextRender(() => this.first() && this.box().nativeElement.focus());
  }

  /** Phone keyboards and copied texts add blanks before and after a name, an e-mail address or a code. */
  protected trim(): void {
    const { control, type } = this.of();
    const text = control.value.trim();
    if (type !== 'password' && text !== control.value) control.setValue(text);
  }
}
