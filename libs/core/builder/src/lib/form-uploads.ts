import { computed, signal } from '@angular/core';
import type { AbstractControl, FormGroup } from '@angular/forms';
import type { FileUploader } from '@qov/core/chunk-file-upload';
import { whyFailed } from '@qov/core/data';

/** An uploaded file whose link stands in a field's value. */
export interface UploadedFile {
  media_id: string;
  media_name: string;
  media_extension: string;
  media_url: string;
  /** The HTML link to the file, as it stands in the field's value. */
  link: string;
  control: AbstractControl<string | null>;
  isRemoving?: boolean;
  /** Whether the form was, or may have been, sent with the link. `remove` then leaves the file on the server. */
  isSent?: boolean;
}

/** A chosen file that could not be sent. */
export interface FailedUpload {
  file: File;
  /** Why the server has refused the file; empty if the upload has failed for another reason. */
  reason: string;
  control: AbstractControl;
}

/** Two files of a customer may share a name: phones name photos "image.jpg". */
const isSameFile = (one: File, other: File) => one.name === other.name && one.size === other.size;

/**
 * The files of one form, running uploads included. They are kept by form, not by input, because inputs are
 * destroyed and created again whenever a field's `conditional` hides and shows it.
 */
export class FormUploads {
  private readonly files = signal<readonly UploadedFile[]>([]);
  private readonly failures = signal<readonly FailedUpload[]>([]);
  private readonly queues = signal<readonly FileUploader[]>([]);
  /** Deletes a file on the server. Set by the form's file inputs. */
  erase?: (id: string) => Promise<unknown>;
  private readonly interrupted = new Map<AbstractControl, readonly File[]>();

  /** Whether a file is still being sent or deleted, so that the form's value is not final. */
  readonly busy = computed(
    () =>
      this.queues().some(({ isUploading }) => isUploading) ||
      this.files().some(({ isRemoving }) => isRemoving),
  );

  /**
   * Call when a form was, or may have been, sent and keeps its values: `remove` and `clear` then no longer delete its
   * files on the server.
   */
  keep(): void {
    this.files.update((files) => files.map((file) => ({ ...file, isSent: true })));
  }

  /**
   * Forgets all files, for a form whose values are cleared too. Unless the form was `sent`, files that no sent
   * form links to are deleted on the server.
   */
  clear(sent: boolean): void {
    const files = this.files();
    this.files.set([]);
    this.failures.set([]);
    this.interrupted.clear();
    for (const queue of this.queues()) queue.clearQueue();
    // A failure needs no message: the user no longer has the file either way.
    if (!sent) for (const file of files) if (!file.isSent) this.erase?.(file.media_id).catch(() => {});
  }

  of(control: AbstractControl): UploadedFile[] {
    return this.files().filter((file) => file.control === control);
  }

  failuresOf(control: AbstractControl): FailedUpload[] {
    return this.failures().filter((failure) => failure.control === control);
  }

  fail(failure: FailedUpload): void {
    this.failures.update((failures) => [...failures, failure]);
    failure.control.markAsDirty();
  }

  /** Call when the user removes a file that could not be sent, or when it is sent again. */
  forgetFailure(control: AbstractControl, file: File): void {
    this.failures.update((failures) =>
      failures.filter((failure) => failure.control !== control || !isSameFile(failure.file, file)),
    );
  }

  /** Counts an input's queue in `busy` until the returned function is called. */
  join(queue: FileUploader): () => void {
    this.queues.update((queues) => [...queues, queue]);
    return () => this.queues.update((queues) => queues.filter((other) => other !== queue));
  }

  /**
   * Remembers the files that an input was still sending when it was destroyed. The field's next input sends
   * them again.
   */
  interrupt(control: AbstractControl, files: readonly File[]): void {
    if (!files.length) return;
    this.interrupted.set(control, files);
    control.markAsDirty();
  }

  /**
   * Takes over the files of `before`, which is the control of the same question in the form of `from`.
   * Interrupted and failed uploads come along, and are sent again.
   */
  adopt(control: AbstractControl<string | null>, from: FormUploads, before: AbstractControl): void {
    this.erase ??= from.erase;
    for (const file of from.of(before)) if (!file.isRemoving) this.add({ ...file, control });
    from.files.update((files) => files.filter((file) => file.control !== before));
    this.interrupt(control, [...from.resume(before), ...from.failuresOf(before).map(({ file }) => file)]);
  }

  /** Returns the interrupted uploads of a field, and forgets them. */
  resume(control: AbstractControl): readonly File[] {
    const files = this.interrupted.get(control) ?? [];
    this.interrupted.delete(control);
    return files;
  }

  add(file: UploadedFile): void {
    this.files.update((files) => [...files, file]);
    write(file.control, (file.control.value ?? '') + file.link);
  }

  /** Rejects if the server has not deleted the file: it stays in the form, and the user can try again. */
  async remove(file: UploadedFile): Promise<void> {
    if (!file.isSent) {
      this.mark(file, true);
      try {
        await this.erase?.(file.media_id);
      } catch (failure) {
        // If the server refuses, as after the session has ended, the file still leaves the form: it must not be sent.
        if (!whyFailed(failure).isRefused) {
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
    // If the form was cleared meanwhile, its control must not be written to: that would mark it as changed.
    if (rest.length === this.files().length) return;
    this.files.set(rest);
    write(control, (control.value ?? '').replace(link, ''));
  }
}

function write(control: AbstractControl<string | null>, value: string): void {
  control.markAsDirty();
  control.setValue(value);
}

const uploadsByForm = new WeakMap<AbstractControl, FormUploads>();

/** The uploads of a form. There is one `FormUploads` for each. */
export function uploadsOf(group: FormGroup): FormUploads {
  const uploads = uploadsByForm.get(group) ?? new FormUploads();
  uploadsByForm.set(group, uploads);
  return uploads;
}
