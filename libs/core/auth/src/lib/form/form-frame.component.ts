import { Component, input, output } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule, type FormGroup } from '@angular/forms';
import { map, startWith, switchMap } from 'rxjs';
import { FormFieldComponent } from './form-field.component';
import type { FormState } from './form-state';
import type { TextField } from './text-field';

/** A form of a few fields with one button, below the messages of the last request. */
@Component({
  selector: 'qov-form-frame',
  imports: [FormFieldComponent, ReactiveFormsModule],
  template: `
    @let of = state();
    @if (!of.submitted()) {
      @if (of.showMessages.error && of.errors().length) {
        <div class="notice danger" role="alert">
          @if (headed()) {
            <b>Oh snap!</b>
          }
          <ul>
            @for (text of of.errors(); track $index) {
              <li>{{ text }}</li>
            }
          </ul>
        </div>
      }
      @if (of.showMessages.success && of.messages().length) {
        <div class="notice" role="status">
          @if (headed()) {
            <b>Hooray!</b>
          }
          <ul>
            @for (text of of.messages(); track $index) {
              <li>{{ text }}</li>
            }
          </ul>
        </div>
      }
    }
    <form [attr.autocomplete]="autocomplete()" [formGroup]="form()" (ngSubmit)="isValid() && send.emit()">
      @for (field of fields(); track field) {
        <qov-form-field [first]="$first" [of]="field" />
      }
      <ng-content />
      <button
        class="btn btn-block btn-large"
        [class.pending]="of.submitted()"
        [disabled]="of.submitted() || leaving() || !isValid()"
      >
        {{ button() }}
      </button>
    </form>
  `,
})
export class FormFrameComponent {
  readonly form = input.required<FormGroup>();
  readonly fields = input.required<readonly TextField[]>();
  readonly state = input.required<FormState>();
  readonly button = input.required<string>();
  /** Whether the notices have a heading. */
  readonly headed = input(true);
  readonly autocomplete = input<'off'>();
  /** Whether the screen is about to open the next page: the button is disabled then. */
  readonly leaving = input(false);

  readonly send = output();

  protected readonly isValid = toSignal(
    toObservable(this.form).pipe(
      switchMap((form) =>
        form.statusChanges.pipe(
          startWith(undefined),
          map(() => form.valid),
        ),
      ),
    ),
  );
}
