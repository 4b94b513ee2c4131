import { inject, Injectable } from '@angular/core';
import { uploadsOf, type UploadedFile } from '@qov/core/builder';
import type { AbstractForm } from '@qov/core/data';
import { TokenStorage } from '@qov/core/services';
import type { FormModel } from '../../models/Form.model';
import type { FormFieldModel } from '../../models/FormField.model';

/** Time to look something up, and too little for a phone without a sign-in to change hands. */
const KEPT_FOR = 20 * 60_000;

const LONGEST_FADE = 1000;

/** What was written, as the browser keeps it. */
interface Note {
  answers: { slug: string; question: string; value: unknown; files: Omit<UploadedFile, 'control'>[] }[];
  userId?: string | number;
  until: number;
}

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
  private readonly closings = new Map<string, Promise<void>>();
  private readonly sendings = new Map<string, Promise<void>>();

  /** Notes an open form, and when it will have closed. */
  watch({ id }: FormModel, closing: Promise<void>): void {
    this.closings.set(id, closing);
  }

  /** Notes an answer on its way: whoever comes back to its form waits for what becomes of it. */
  follow({ id }: FormModel, sending: Promise<void>): Promise<void> {
    this.sendings.set(id, sending);
    return sending;
  }

  async settled({ id }: FormModel): Promise<void> {
    // Who turns round at once is back before the page that he left has gone.
    await Promise.race([this.closings.get(id), new Promise((done) => setTimeout(done, LONGEST_FADE))]);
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
    else this.recall(id, fields, group);
    this.drop(id);
    return isOwn ? draft.outcome : undefined;
  }

  /** Phones drop a page whose customer takes a photo or reads his mail, and load it anew when he comes back. */
  note({ id, fields = [] }: FormModel, group: AbstractForm): void {
    sessionStorage.removeItem(keyOf(id));
    if (!document.hidden || !group.dirty || group.formSubmiting) return;
    const answers = fields
      .filter(({ slug }) => group.controls[slug].dirty)
      .map((field) => {
        const control = group.controls[field.slug];
        const files = uploadsOf(group)
          .of(control)
          .filter(({ isRemoving }) => !isRemoving);
        return {
          slug: field.slug,
          question: questionOf(field),
          value: control.value as unknown,
          files: files.map((file) => ({ ...file, control: undefined })),
        };
      });
    const note: Note = { answers, userId: this.writers.get(group), until: Date.now() + KEPT_FOR };
    sessionStorage.setItem(keyOf(id), JSON.stringify(note));
  }

  private recall(id: string, fields: readonly FormFieldModel[], group: AbstractForm): void {
    const note = JSON.parse(sessionStorage.getItem(keyOf(id)) ?? 'null') as Note | null;
    sessionStorage.removeItem(keyOf(id));
    if (!note || note.until < Date.now() || (note.userId && note.userId !== this.writers.get(group))) return;
    for (const { slug, question, value, files } of note.answers) {
      const field = fields.find((one) => one.slug === slug);
      if (!field || questionOf(field) !== question) continue;
      const control = group.controls[slug];
      if (!files.length) control.setValue(value);
      for (const file of files) uploadsOf(group).add({ ...file, control });
      control.markAsDirty();
    }
  }

  private fill(group: AbstractForm, fields: readonly FormFieldModel[], draft: Draft): void {
    const uploads = uploadsOf(draft.group);
    for (const [slug, control] of Object.entries(group.controls)) {
      const [now, before] = [fields, draft.fields].map((all) => all.find((field) => field.slug === slug));
      const written = draft.group.controls[slug];
      if (!written?.dirty || questionOf(now!) !== questionOf(before!)) continue;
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

const keyOf = (id: string) => `form ${id}`;

const questionOf = ({ field_type, input_type, data }: FormFieldModel) =>
  JSON.stringify([field_type, input_type, data]);
