import { type Dialog, DIALOG_DATA, DialogRef } from '@angular/cdk/dialog';
import { Component, inject, signal, ViewEncapsulation } from '@angular/core';
import { ErrorResponse, type AbstractForm } from '@qov/core/data';
import type { Observable } from 'rxjs';
import { BuilderFormComponent } from '../../builder-form.component';
import { openWindow } from '../form-window';

interface RowWindow {
  title: string;
  form: AbstractForm;
  /** Keeps what was typed: at the server, or in the table. */
  save: () => Observable<unknown>;
}

const FAILED = 'Error saving the Changes';

/** Opens the form of one row over the page. */
export function openRow(dialogs: Dialog, data: RowWindow): void {
  openWindow(dialogs, RowWindowComponent, {
    data,
    ariaLabel: data.title,
    // The window itself sees to it.
    disableClose: true,
    autoFocus: ':is(input, select, textarea):enabled',
  });
}

@Component({
  selector: 'qov-form-row-window',
  imports: [BuilderFormComponent],
  encapsulation: ViewEncapsulation.None,
  styleUrl: '../form-window.css',
  template: `
    <header>
      <h2>{{ title }}</h2>
      <button type="button" class="btn btn-outline btn-small" (click)="window.close()">Cancelar</button>
    </header>
    @if (refusals().length) {
      <div class="alert alert-danger" role="alert">
        @for (refusal of refusals(); track $index) {
          <div>{{ refusal }}</div>
        }
      </div>
    }
    <qov-form-builder
      [group]="form"
      [displayGroups]="form.displayGroups"
      [title]="title"
      [inceptionForm]="true"
      [sticky_top]="false"
      [loading]="form.formSubmiting"
      (onSubmit)="submit()"
    />
  `,
})
export class RowWindowComponent {
  protected readonly window = inject<DialogRef>(DialogRef);
  private readonly data = inject<RowWindow>(DIALOG_DATA);
  protected readonly title = this.data.title;
  protected readonly form = this.data.form;
  /** The server's words stay here until the next try: the page below is closed to screen readers. */
  protected readonly refusals = signal<string[]>([]);

  private isSaving = false;

  constructor() {
    // A tap beside the window is easily a slip, and must not cost what was typed.
    this.window.backdropClick.subscribe(() => this.form.dirty || this.leave());
    this.window.keydownEvents.subscribe((event) => {
      if (event.key !== 'Escape') return;
      event.preventDefault();
      this.leave();
    });
  }

  private leave(): void {
    if (!this.isSaving) this.window.close();
  }

  protected submit(): void {
    if (this.form.invalid) return this.form.markAllAsTouched();
    this.refusals.set([]);
    this.isSaving = true;
    this.data.save().subscribe({
      complete: () => this.window.close(),
      error: (failure: unknown) => {
        this.isSaving = false;
        const details = failure instanceof ErrorResponse ? failure.details : [];
        this.refusals.set(details.length ? details.map((why) => `${FAILED}, Details: ${why}`) : [FAILED]);
      },
    });
  }
}
