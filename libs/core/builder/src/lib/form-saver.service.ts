import { inject, Injectable } from '@angular/core';
import type { AbstractForm, AbstractModel } from '@qov/core/data';
import { firstValueFrom } from 'rxjs';
import type { BuilderFormComponent } from './builder-form.component';
import { Toaster } from './inputs/button-admin/toaster.service';

/** Saves the form that a page or a window shows. */
@Injectable({ providedIn: 'root' })
export class FormSaver {
  private readonly toaster = inject(Toaster);

  /**
   * Sends the form's record, or leaves it to `keep` where it goes to the server with another one. Answers the record;
   * nothing where a field is wrong, which the form then shows. Rejects with the server's refusal.
   */
  async save(builder: BuilderFormComponent, keep?: () => void): Promise<AbstractModel | undefined> {
    const form = builder.group() as AbstractForm;
    if (form.invalid) {
      builder.showFaults();
      return undefined;
    }
    if (keep) {
      keep();
      return form.entity;
    }
    builder.isAskedAgain = false;
    const record = await firstValueFrom(form.save());
    if (builder.isAskedAgain) return this.save(builder);
    void this.toaster.success('Changes have been saved', 'Success!');
    return record;
  }
}
