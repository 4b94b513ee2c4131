import { inject, Injectable } from '@angular/core';
import type { AbstractForm, AbstractModel } from '@qov/core/data';
import { firstValueFrom } from 'rxjs';
import type { BuilderFormComponent } from './builder-form.component';
import { Toaster } from './inputs/button-admin/toaster.service';

/** Saves the form that a page or a dialog shows. */
@Injectable({ providedIn: 'root' })
export class FormSaver {
  private readonly toaster = inject(Toaster);

  /**
   * Saves the form's record; with `isPart` it is only changed, and saved together with another one. Resolves to
   * the record, or to undefined if a field is invalid: the form then shows the errors. Rejects if the save
   * fails.
   */
  async save(builder: BuilderFormComponent, isPart = false): Promise<AbstractModel | undefined> {
    const form = builder.group() as AbstractForm;
    if (form.invalid) {
      builder.showFaults();
      return undefined;
    }
    if (isPart) {
      form.updateModel(form.entity!);
      return form.entity;
    }
    builder.mustSaveAgain = false;
    const record = await firstValueFrom(form.save());
    if (builder.mustSaveAgain) return this.save(builder);
    void this.toaster.success('Changes have been saved', 'Success!');
    return record;
  }
}
