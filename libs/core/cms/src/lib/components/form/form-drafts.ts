import { inject, Injectable } from '@angular/core';
import { uploadsOf, type UploadedFile } from '@qov/core/builder';
import type { AbstractForm } from '@qov/core/data';
import { TokenStorage } from '@qov/core/services';
import type { FormModel } from '../../models/Form.model';
import type { FormFieldModel } from '../../models/FormField.model';

/** Long enough to look something up, and too short for a phone without a sign-in to reach another person. */
const DRAFT_TTL_MS = 20 * 60_000;

const TRANSITION_MS = 1000;

/** A draft as `sessionStorage` keeps it. */
interface StoredDraft {
  answers: { slug: string; question: string; value: unknown; files: Omit<UploadedFile, 'control'>[] }[];
  userId?: string | number;
  until: number;
}

/** How the sending of a form ended. */
export interface Outcome {
  /** The error message, if the customer has to send the form again. */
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
 * The texts of forms that customers left before sending them. Customers may have to look up something on another
 * screen, such as an order's number, and then come back.
 */
@Injectable({ providedIn: 'root' })
export class FormDrafts {
  private readonly tokens = inject(TokenStorage);
  private readonly drafts = new Map<string, Draft>();
  /** By form: the id of the user who opened it. They may have signed out by the time it closes. */
  private readonly writers = new WeakMap<AbstractForm, string | number>();
  private readonly closings = new Map<string, Promise<void>>();
  private readonly sendings = new Map<string, Promise<void>>();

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
    // Being sent: the component calls again with the result.
    if (group.formSubmiting) return this.store(form, group);
    if (!group.dirty && !outcome) return;
    const { id, fields = [] } = form;
    this.drop(form);
    const end = setTimeout(() => this.drop(form), DRAFT_TTL_MS);
    this.drafts.set(id, { fields, group, outcome, userId: this.writers.get(group), end });
    this.store(form, group);
  }

  /** Fills the draft into the form, except for questions that have changed since. */
  restore(form: FormModel, group: AbstractForm): Outcome | undefined {
    const { id, fields = [] } = form;
    const userId = this.tokens.get().payload?.user_id;
    if (userId) this.writers.set(group, userId);
    const draft = this.drafts.get(id);
    const stored = draft
      ? null
      : (JSON.parse(sessionStorage.getItem(keyOf(id)) ?? 'null') as StoredDraft | null);
    // A visitor's draft has no user id. The next user of this phone who opens the form gets it: the visitor may have
    // signed in meanwhile. The draft of a signed-in customer is shown to nobody else.
    const writer = (draft ?? stored)?.userId;
    const isOwn = !writer || writer === userId;
    // Customers whose session has ended find their draft after the next sign-in.
    if (!isOwn && !userId) return undefined;
    if (isOwn && draft) this.fill(group, fields, draft);
    if (isOwn && stored) this.recall(group, fields, stored);
    this.drop(form);
    return isOwn ? draft?.outcome : undefined;
  }

  /**
   * Stores the answers until the form is sent: when the app is in the background, the phone may end it (as when a photo
   * is taken) and load the page anew.
   */
  store({ id, fields = [] }: FormModel, group: AbstractForm): void {
    const userId = this.writers.get(group);
    const hasSignedOut = userId && userId !== this.tokens.get().payload?.user_id;
    const isSecret = fields.some(({ input_type }) => input_type === 'password');
    if (!group.dirty || hasSignedOut || isSecret) return;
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
    const draft: StoredDraft = { answers, userId, until: Date.now() + DRAFT_TTL_MS };
    sessionStorage.setItem(keyOf(id), JSON.stringify(draft));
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
      const [now, before] = [fields, draft.fields].map((all) => all.find((field) => field.slug === slug));
      const written = draft.group.controls[slug];
      if (!written?.dirty || questionOf(now!) !== questionOf(before!)) continue;
      // In a field with files, `adopt` writes the value.
      if (!uploads.of(written).length) control.setValue(written.value);
      uploadsOf(group).adopt(control, uploads, written);
      control.markAsDirty();
    }
  }

  /** Drops a draft. Files that were neither sent nor taken over by `fill` are deleted on the server. */
  drop({ id }: FormModel): void {
    sessionStorage.removeItem(keyOf(id));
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
