import { type Dialog, DIALOG_DATA, DialogRef } from '@angular/cdk/dialog';
import { Component, inject, signal, ViewEncapsulation } from '@angular/core';
import { whyFailed, type AbstractForm } from '@qov/core/data';
import { BuilderFormComponent } from '../../builder-form.component';
import { FormSaver } from '../../form-saver.service';
import { openWindow } from '../form-window';
import { fillPicked } from '../picked-records';

interface RowWindow {
  title: string;
  form: AbstractForm;
  /** Whether the row is saved together with its parent record, since the server doesn't know it yet. */
  isPart: boolean;
}

const FAILED = 'Error saving the Changes';

/** Opens the form of one row over the page. Closes with true once the row is saved, or will be with its parent. */
export function openRow(dialogs: Dialog, data: RowWindow): DialogRef<boolean> {
  return openWindow(dialogs, RowWindowComponent, {
    data,
    ariaLabel: data.title,
    // `RowWindowComponent` itself handles Escape and taps beside the window.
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
      <button
        type="button"
        class="btn btn-outline btn-small"
        [attr.aria-disabled]="form.formSubmiting || null"
        (click)="leave()"
      >
        Cancelar
      </button>
    </header>
    @if (refusals().length) {
      <div class="alert alert-danger" role="alert">
        @for (refusal of refusals(); track $index) {
          <div>{{ refusal }}</div>
        }
      </div>
    }
    <qov-form-builder
      #builder
      [group]="form"
      [displayGroups]="form.displayGroups"
      [title]="title"
      [inceptionForm]="true"
      [sticky_top]="false"
      [loading]="form.formSubmiting"
      (onSubmit)="submit(builder)"
    />
  `,
})
export class RowWindowComponent {
  private readonly window = inject<DialogRef<boolean>>(DialogRef);
  private readonly saver = inject(FormSaver);
  private readonly data = inject<RowWindow>(DIALOG_DATA);
  protected readonly title = this.data.title;
  protected readonly form = this.data.form;
  /**
   * The server's error messages. They are shown in the window, because screen readers can't reach the page
   * below it.
   */
  protected readonly refusals = signal<string[]>([]);

  constructor() {
    // A tap beside the window is easily a slip, and must not cost what was typed.
    this.window.backdropClick.subscribe(() => this.form.dirty || this.leave());
    this.window.keydownEvents.subscribe((event) => {
      if (event.key !== 'Escape') return;
      event.preventDefault();
      this.leave();
    });
  }

  protected leave(): void {
    if (!this.form.formSubmiting) this.window.close();
  }

  protected async submit(builder: BuilderFormComponent): Promise<void> {
    this.refusals.set([]);
    try {
      if (!(await this.saver.save(builder, this.data.isPart))) return;
      fillPicked(this.form);
      this.window.close(true);
    } catch (failure) {
      const { details } = whyFailed(failure);
      this.refusals.set(details.length ? details.map((why) => `${FAILED}, Details: ${why}`) : [FAILED]);
    }
  }
}
