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
import { ReactiveFormsModule, type FormControl } from '@angular/forms';
import { switchMap } from 'rxjs';

let count = 0;

/** A field whose name stands in it while it is empty; what is wrong stands below once it has been left. */
@Component({
  selector: 'qov-form-field',
  imports: [ReactiveFormsModule],
  template: `
    <input
      #field
      class="form-control"
      [name]="name()"
      [attr.aria-label]="label()"
      [type]="type()"
      [attr.autocomplete]="autocomplete()"
      [attr.autocapitalize]="autocapitalize()"
      [formControl]="control()"
      [placeholder]="placeholder() ?? label()"
      [attr.aria-invalid]="isWrong()"
      [attr.aria-describedby]="problem() && problemId"
    />
    @if (problem(); as text) {
      <p class="alert alert-danger" [id]="problemId">{{ text }}</p>
    }
  `,
  host: { class: 'form-group', style: 'display: block' },
})
export class FormFieldComponent {
  readonly control = input.required<FormControl<string>>();
  readonly name = input.required<string>();
  readonly label = input.required<string>();
  readonly placeholder = input<string>();
  readonly type = input('text');
  readonly autocomplete = input<string>();
  readonly autocapitalize = input('none');
  /** A text for each check that the field may fail; without one the check fails silently. */
  readonly problems = input<Readonly<Record<string, string>>>({});
  /** What else is to be said of a field without an error. */
  readonly notice = input<string>();
  /** The first to be filled in. */
  readonly first = input(false, { transform: booleanAttribute });

  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');
  private readonly events = toSignal(toObservable(this.control).pipe(switchMap(({ events }) => events)));

  protected readonly problemId = `qov-field-problem-${count++}`;
  private readonly errors = computed(() => {
    this.events();
    const { touched, errors } = this.control();
    return touched ? Object.keys(errors ?? {}) : undefined;
  });
  protected readonly isWrong = computed(() => !!this.errors()?.length);
  protected readonly problem = computed(() => {
    const errors = this.errors();
    return errors && (errors.length ? this.problems()[errors[0]!] : this.notice());
  });

  constructor() {
    afterNextRender(() => this.first() && this.field().nativeElement.focus());
  }
}
