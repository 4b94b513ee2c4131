import { inject, Injectable } from '@angular/core';
import { uploadsOf } from '@qov/core/builder';
import { sameContent, type AbstractForm } from '@qov/core/data';
import { TokenStorage } from '@qov/core/services';
import type { FormModel } from '../../models/Form.model';
import type { FormFieldModel } from '../../models/FormField.model';

/** Time to look something up, and too little for a phone without a sign-in to change hands. */
const KEPT_FOR = 20 * 60_000;

/** How the sending of an answer ended. */
export interface Outcome {
  /** Why it has to be sent again. */
  problem?: string;
}

interface Draft {
  outcome?: Outcome;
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
  private readonly sendings = new Map<string, Promise<void>>();

  /** Notes an answer on its way: whoever comes back to its form waits for what becomes of it. */
  follow({ id }: FormModel, sending: Promise<void>): Promise<void> {
    this.sendings.set(id, sending);
    return sending;
  }

  async settled({ id }: FormModel): Promise<void> {
    await this.sendings.get(id);
  }

  /** `outcome` is for a customer who left before he could read it. */
  keep({ id, fields = [] }: FormModel, group: AbstractForm, outcome?: Outcome): void {
    if (!group.dirty && !outcome) return;
    this.drop(id);
    const end = setTimeout(() => this.drop(id), KEPT_FOR);
    this.drafts.set(id, { fields, group, outcome, userId: this.writers.get(group), end });
  }

  /** Fills in the answers to whatever is still asked in the same way. */
  restore({ id, fields = [] }: FormModel, group: AbstractForm): Outcome | undefined {
    const userId = this.tokens.get().payload?.user_id;
    if (userId) this.writers.set(group, userId);
    const draft = this.drafts.get(id);
    // A visitor may have signed in meanwhile, but nobody sees what somebody else has written.
    const isOwn = draft && (!draft.userId || draft.userId === userId);
    if (isOwn) this.fill(group, fields, draft);
    this.drop(id);
    return isOwn ? draft.outcome : undefined;
  }

  private fill(group: AbstractForm, fields: readonly FormFieldModel[], draft: Draft): void {
    const uploads = uploadsOf(draft.group);
    for (const [slug, control] of Object.entries(group.controls)) {
      const [now, before] = [fields, draft.fields].map((all) => all.find((field) => field.slug === slug));
      const written = draft.group.controls[slug];
      if (!written?.dirty || !sameContent(questionOf(now!), questionOf(before!))) continue;
      // Files bring their part of the value along.
      if (!uploads.of(written).length) control.setValue(written.value);
      uploadsOf(group).adopt(control, uploads, written);
      control.markAsDirty();
    }
  }

  /** Nobody will ever send the files that it still has. */
  private drop(id: string): void {
    const draft = this.drafts.get(id);
    if (!draft) return;
    clearTimeout(draft.end);
    this.drafts.delete(id);
    uploadsOf(draft.group).clear(false);
  }
}

const questionOf = ({ field_type, input_type, data }: FormFieldModel) => [field_type, input_type, data];
