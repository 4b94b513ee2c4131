import { inject, Injectable } from '@angular/core';
import { uploadsOf } from '@qov/core/builder';
import { sameContent, type AbstractForm } from '@qov/core/data';
import { TokenStorage } from '@qov/core/services';
import type { FormModel } from '../../models/Form.model';
import type { FormFieldModel } from '../../models/FormField.model';

/** Time to look something up, and too little for a phone without a sign-in to change hands. */
const KEPT_FOR = 20 * 60_000;

interface Draft {
  fields: readonly FormFieldModel[];
  group: AbstractForm;
  userId?: string | number;
  end: ReturnType<typeof setTimeout>;
}

/**
 * What customers wrote into a form that they left before sending. A form may ask for what stands on another
 * screen, an order's number above all, and they come back with it.
 */
@Injectable({ providedIn: 'root' })
export class FormDrafts {
  private readonly tokens = inject(TokenStorage);
  private readonly drafts = new Map<string, Draft>();
  /** Who opened a form. Its writer may have signed out by the time it closes. */
  private readonly writers = new WeakMap<AbstractForm, string | number>();

  keep({ id, fields = [] }: FormModel, group: AbstractForm): void {
    this.drop(id);
    if (!group.dirty) return;
    const end = setTimeout(() => this.drop(id), KEPT_FOR);
    this.drafts.set(id, { fields, group, userId: this.writers.get(group), end });
  }

  /** Fills in the answers to whatever is still asked in the same way. */
  restore({ id, fields = [] }: FormModel, group: AbstractForm): void {
    const userId = this.tokens.get().payload?.user_id;
    if (userId) this.writers.set(group, userId);
    const draft = this.drafts.get(id);
    // A visitor may have signed in meanwhile, but nobody sees what somebody else has written.
    if (!draft || (draft.userId && draft.userId !== userId)) return this.drop(id);
    clearTimeout(draft.end);
    this.drafts.delete(id);
    for (const [slug, control] of Object.entries(group.controls)) {
      const [now, before] = [fields, draft.fields].map((all) => all.find((field) => field.slug === slug));
      const written = draft.group.controls[slug];
      if (!written?.dirty || !sameContent(questionOf(now!), questionOf(before!))) continue;
      const uploads = uploadsOf(draft.group);
      const files = uploads.of(written);
      for (const file of files) if (!file.isRemoving) uploadsOf(group).add({ ...file, control });
      uploadsOf(group).interrupt(control, uploads.resume(written));
      if (!files.length) control.setValue(written.value);
      control.markAsDirty();
    }
  }

  /** Nobody will ever send its files. */
  private drop(id: string): void {
    const draft = this.drafts.get(id);
    if (!draft) return;
    clearTimeout(draft.end);
    this.drafts.delete(id);
    uploadsOf(draft.group).clear(false);
  }
}

const questionOf = ({ field_type, input_type, data }: FormFieldModel) => [field_type, input_type, data];
