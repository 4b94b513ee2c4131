import { inject, Injectable } from '@angular/core';
import { uploadsOf, type UploadedFile } from '@qov/core/builder';
import { storedEntry, type AbstractForm } from '@qov/core/data';
import { TokenStorage } from '@qov/core/services';
import type { FormModel } from '../../models/Form.model';
import type { FormFieldModel } from '../../models/FormField.model';

/** Long enough to look something up, and too short for a phone without a sign-in to reach another person. */
const DRAFT_TTL_MS = 20 * 60_000;

const TRANSITION_MS = 1000;

/** Not one of the `LASTING_ENTRIES`: after a sign-out or the end of a session, nobody finds a visitor's text. */
const visitor = storedEntry<number>('visitor');

/** A draft as `sessionStorage` keeps it. */
interface StoredDraft {
  answers: { slug: string; question: string; value: unknown; files: Omit<UploadedFile, 'control'>[] }[];
  until: number;
}

/** A customer, or a visitor, who has no id before the sign-in. */
interface Writer {
  id?: string | number;
}

/** How the sending of a form ended. */
export interface Outcome {
  /** The error message, if the customer has to send the form again. */
  problem?: string;
}

interface Draft {
  outcome?: Outcome;
  form: FormModel;
  group: AbstractForm;
  writer: Writer;
  end: ReturnType<typeof setTimeout>;
}

/**
 * The texts of forms that were closed before they were sent. Their writers may have to look up something on another
 * screen, such as an order's number, and then come back. Nobody else sees them. A visitor who signs in stays the writer.
 */
@Injectable({ providedIn: 'root' })
export class FormDrafts {
  private readonly tokens = inject(TokenStorage);
  private readonly drafts = new Set<Draft>();
  private readonly writers = new WeakMap<AbstractForm, Writer>();
  private readonly closings = new Map<string, Promise<void>>();
  private readonly sendings = new Map<string, Promise<void>>();
  /** The customer or visitor who uses the phone now. */
  private present: Writer = {};

  constructor() {
    this.tokens.changes.subscribe(({ payload }) => {
      // A visitor who signs in gets an id. All that they have written refers to the same object.
      if (this.present.id !== undefined) this.present = {};
      this.present.id = payload?.user_id;
    });
  }

  /**
   * Registers an open form. `closing` resolves when the form is destroyed and its draft is stored: `settled` waits
   * for that before the same form opens again.
   */
  watch({ id }: FormModel, closing: Promise<void>): void {
    this.closings.set(id, closing);
  }

  /** Registers a form that is being sent. A customer who comes back to it waits for the result. */
  follow({ id }: FormModel, sending: Promise<void>): Promise<void> {
    this.sendings.set(id, sending);
    return sending;
  }

  async settled({ id }: FormModel): Promise<void> {
    // A customer who comes back at once may be faster than the transition that destroys the page they left.
    await Promise.race([this.closings.get(id), new Promise((done) => setTimeout(done, TRANSITION_MS))]);
    await this.sendings.get(id);
  }

  /**
   * Keeps the draft of a form that closes. `outcome` is the result of sending it, if the customer left before
   * reading that.
   */
  keep(form: FormModel, group: AbstractForm, outcome?: Outcome): void {
    // It may open again at once, on the same page.
    this.closings.delete(form.id);
    // Being sent: the component calls again with the result.
    if (group.formSubmiting) return this.store(form, group);
    if (!group.dirty && !outcome) return;
    const end = setTimeout(() => this.drop(draft), DRAFT_TTL_MS);
    const draft: Draft = { form, group, outcome, writer: this.writers.get(group)!, end };
    this.drafts.add(draft);
    this.store(form, group);
  }

  /** Fills the writer's own draft into a form that opens, except for questions that have changed since. */
  restore(form: FormModel, group: AbstractForm): Outcome | undefined {
    const { id, fields = [] } = form;
    const writer = this.present;
    this.writers.set(group, writer);
    const own = [...this.drafts].filter((draft) => draft.form.id === id && draft.writer.id === writer.id);
    // An older one, from before the customer wrote as a visitor, comes back once this one is sent.
    const draft = own.at(-1);
    const asVisitor = entryOf(form, {});
    const stored = sessionStorage.getItem(asVisitor) ?? sessionStorage.getItem(entryOf(form, writer));
    if (draft) this.fill(group, fields, draft);
    else if (stored) this.recall(group, fields, JSON.parse(stored) as StoredDraft);
    if (draft) this.drop(draft);
    this.store(form, group);
    return draft?.outcome;
  }

  /**
   * Stores the answers, unless there are none any more: when the app is in the background, the phone may end it (as when
   * a photo is taken) and load the page anew.
   */
  store(form: FormModel, group: AbstractForm): void {
    const { fields = [] } = form;
    const writer = this.writers.get(group)!;
    // The writer may have been a visitor when the answers were last stored.
    sessionStorage.removeItem(entryOf(form, {}));
    if (!group.dirty) return sessionStorage.removeItem(entryOf(form, writer));
    const hasSignedOut = writer.id !== this.tokens.get().payload?.user_id;
    const isSecret = fields.some(({ input_type }) => input_type === 'password');
    if (hasSignedOut || isSecret) return;
    const answers = fields
      .filter(({ slug }) => group.controls[slug]!.dirty)
      .map((field) => {
        const control = group.controls[field.slug]!;
        const files = uploadsOf(group)
          .of(control)
          .filter(({ isRemoving }) => !isRemoving);
        return {
          slug: field.slug,
          question: questionOf(field),
          value: control.value as unknown,
          // If the phone ends the app now, nobody will know whether the server has got the message with its files.
          files: files.map((file) => ({
            ...file,
            control: undefined,
            isSent: file.isSent || group.formSubmiting,
          })),
        };
      });
    const draft: StoredDraft = { answers, until: Date.now() + DRAFT_TTL_MS };
    try {
      sessionStorage.setItem(entryOf(form, writer), JSON.stringify(draft));
    } catch {
      // The storage is full: the draft lasts until the app ends.
    }
  }

  private recall(group: AbstractForm, fields: readonly FormFieldModel[], stored: StoredDraft): void {
    if (stored.until < Date.now()) return;
    for (const { slug, question, value, files } of stored.answers) {
      const field = fields.find((one) => one.slug === slug);
      if (!field || questionOf(field) !== question) continue;
      const control = group.controls[slug]!;
      if (!files.length) control.setValue(value);
      for (const file of files) uploadsOf(group).add({ ...file, control });
      control.markAsDirty();
    }
  }

  private fill(group: AbstractForm, fields: readonly FormFieldModel[], draft: Draft): void {
    const uploads = uploadsOf(draft.group);
    for (const [slug, control] of Object.entries(group.controls)) {
      const [now, before] = [fields, draft.form.fields!].map((all) =>
        all.find((field) => field.slug === slug),
      );
      const written = draft.group.controls[slug];
      if (!written?.dirty || questionOf(now!) !== questionOf(before!)) continue;
      // In a field with files, `adopt` writes the value.
      if (!uploads.of(written).length) control.setValue(written.value);
      uploadsOf(group).adopt(control, uploads, written);
      control.markAsDirty();
    }
  }

  /** Drops a draft. Files that were neither sent nor taken over by `fill` are deleted on the server. */
  private drop(draft: Draft): void {
    clearTimeout(draft.end);
    this.drafts.delete(draft);
    sessionStorage.removeItem(entryOf(draft.form, draft.writer));
    uploadsOf(draft.group).clear(false);
  }
}

function entryOf({ id }: FormModel, writer: Writer): string {
  if (!visitor.get()) visitor.set(Math.random());
  return `form ${id} ${writer.id ?? visitor.get()}`;
}

const questionOf = ({ field_type, input_type, data }: FormFieldModel) =>
  JSON.stringify([field_type, input_type, data]);
