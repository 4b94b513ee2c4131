import { computed, signal } from '@angular/core';
import type { AbstractControl, FormGroup } from '@angular/forms';
import type { FileUploader } from '@qov/core/chunk-file-upload';
import { isRefusal } from '@qov/core/services';

/** A file that the server keeps for a field. */
export interface UploadedFile {
  media_id: string;
  media_name: string;
  media_extension: string;
  media_url: string;
  /** What the field's value says of it. */
  link: string;
  control: AbstractControl<string | null>;
  isRemoving?: boolean;
  /** An answer links to it, so that only its place in this form may go. */
  isSent?: boolean;
}

/**
 * The files of one form, those on their way included. They stay with the form, not with the inputs: these go
 * and come whenever a rule hides their fields.
 */
export class FormUploads {
  private readonly files = signal<readonly UploadedFile[]>([]);
  private readonly queues = signal<readonly FileUploader[]>([]);
  /** Deletes a file at the server. The form's inputs know how. */
  erase?: (id: string) => Promise<unknown>;
  private readonly interrupted = new Map<AbstractControl, readonly File[]>();

  /** Whether a file is still being sent or deleted: what the form holds is not yet what it will say. */
  readonly busy = computed(
    () =>
      this.queues().some(({ isUploading }) => isUploading) ||
      this.files().some(({ isRemoving }) => isRemoving),
  );

  /** After an answer was sent, and its values stay in the form: from now on nobody deletes its files. */
  keep(): void {
    this.files.update((files) => files.map((file) => ({ ...file, isSent: true })));
  }

  /** Goes with the form's values. Files that belong to no answer are deleted. */
  clear(sent: boolean): void {
    const files = this.files();
    this.files.set([]);
    this.interrupted.clear();
    for (const queue of this.queues()) queue.clearQueue();
    // One that can't be deleted is lost to the user either way.
    if (!sent) for (const file of files) if (!file.isSent) this.erase?.(file.media_id).catch(() => {});
  }

  of(control: AbstractControl): UploadedFile[] {
    return this.files().filter((file) => file.control === control);
  }

  /** Follows the queue of an input until that is gone, and with it whatever it was sending. */
  join(queue: FileUploader): () => void {
    this.queues.update((queues) => [...queues, queue]);
    return () => this.queues.update((queues) => queues.filter((other) => other !== queue));
  }

  /** Remembers the files that were on their way when their input went. The next one sends them anew. */
  interrupt(control: AbstractControl, files: readonly File[]): void {
    if (!files.length) return;
    this.interrupted.set(control, files);
    control.markAsDirty();
  }

  /** Takes over what another form holds for the same question, also what was on its way. */
  adopt(control: AbstractControl<string | null>, from: FormUploads, before: AbstractControl): void {
    this.erase ??= from.erase;
    for (const file of from.of(before)) if (!file.isRemoving) this.add({ ...file, control });
    from.files.update((files) => files.filter((file) => file.control !== before));
    this.interrupt(control, from.resume(before));
  }

  /** The files that were on their way, once. */
  resume(control: AbstractControl): readonly File[] {
    const files = this.interrupted.get(control) ?? [];
    this.interrupted.delete(control);
    return files;
  }

  add(file: UploadedFile): void {
    this.files.update((files) => [...files, file]);
    write(file.control, (file.control.value ?? '') + file.link);
  }

  /** Rejects when the file is still there, to be removed with another try. */
  async remove(file: UploadedFile): Promise<void> {
    if (!file.isSent) {
      this.mark(file, true);
      try {
        await this.erase?.(file.media_id);
      } catch (failure) {
        // After a sign-in has ended, the file can't be deleted any more, but it must not be sent with the form.
        if (!isRefusal(failure)) {
          this.mark(file, false);
          throw failure;
        }
      }
    }
    this.drop(file);
  }

  private mark({ media_id }: UploadedFile, isRemoving: boolean): void {
    this.files.update((files) =>
      files.map((file) => (file.media_id === media_id ? { ...file, isRemoving } : file)),
    );
  }

  private drop({ media_id, control, link }: UploadedFile): void {
    const rest = this.files().filter((file) => file.media_id !== media_id);
    // The form may have been cleared meanwhile.
    if (rest.length === this.files().length) return;
    this.files.set(rest);
    write(control, (control.value ?? '').replace(link, ''));
  }
}

function write(control: AbstractControl<string | null>, value: string): void {
  control.markAsDirty();
  control.setValue(value);
}

const known = new WeakMap<AbstractControl, FormUploads>();

/** The uploads of a form, the same ones for everybody who asks. */
export function uploadsOf(group: FormGroup): FormUploads {
  const uploads = known.get(group) ?? new FormUploads();
  known.set(group, uploads);
  return uploads;
}
