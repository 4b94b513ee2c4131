import {
  afterNextRender,
  afterRenderEffect,
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  Injector,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import type { AbstractControl } from '@angular/forms';
import type { FileItem } from '@qov/core/chunk-file-upload';
import { escapeHtml } from '@qov/core/data';
import { MediaModel, MediaService, QovUploaderComponent, type UploadEnd } from '@qov/core/media';
import { BrevaneDataStore } from '@qov/core/services';
import { firstValueFrom } from 'rxjs';
import { uploadsOf } from '../../form-uploads';
import { BuilderInput } from '../builder-input';
import { followForm } from '../button/form-state';
import { FilePictureComponent } from '../file-picture.component';
import { BuilderFormValidatorComponent } from '../validators/validators.components';

interface UploadLimits {
  accept?: string;
  /** In megabytes. */
  maxFileSize?: number;
  queueLimit?: number;
}

const MEGABYTE = 1024 * 1024;

/** Uploads files for a form, whose value then holds links to them. They are stored as private files. */
@Component({
  selector: 'qov-form-file-uploader',
  imports: [BuilderFormValidatorComponent, FilePictureComponent, QovUploaderComponent],
  templateUrl: './file-uploader.component.html',
  styleUrl: './file-uploader.component.css',
})
export class BuilderFormFileUploaderComponent extends BuilderInput {
  readonly mediaService = inject(MediaService);
  private readonly store = inject(BrevaneDataStore);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  protected readonly limits = computed(() => {
    const { accept, maxFileSize, queueLimit } = (this.config().options ?? {}) as UploadLimits;
    return {
      accept: accept ?? '.png, .jpg, .jpeg, .pdf',
      maxFileSize: maxFileSize && maxFileSize * MEGABYTE,
      queueLimit,
    };
  });
  protected readonly secure = { is_secure: true };
  protected readonly form = followForm(this.config, this.group);
  protected readonly uploads = computed(() => uploadsOf(this.group()));
  readonly files = computed(() => this.uploads().of(this.control()));
  protected readonly failures = computed(() => this.uploads().failuresOf(this.control()));
  protected readonly hasRemovalFailed = signal(false);
  private readonly button = viewChild.required(QovUploaderComponent);

  constructor() {
    super();
    afterRenderEffect((onCleanup) => {
      const [uploads, control, button] = [this.uploads(), this.control(), this.button()];
      uploads.erase = (id) => firstValueFrom(this.store.deleteRecord(MediaModel, id));
      onCleanup(uploads.join(button.uploader));
      untracked(() => button.send(uploads.resume(control)));
    });
    effect((onCleanup) => {
      if (this.failures().length) onCleanup(makeInvalid(this.control()));
    });
  }

  onLoadEndedEvent({ item, response }: UploadEnd): void {
    this.keepFocus();
    // `queueLimit` counts the queue and the files in the form (`kept`): an uploaded file must not count twice.
    item.remove();
    if (!response?.data) return;
    const media = new MediaModel(this.store, response.data);
    const name = media.file ?? item.file.name;
    this.uploads().add({
      media_id: media.id,
      media_name: name,
      media_extension: name.split('.').at(-1)!,
      media_url: media.absoluteUrl,
      link: `<a href="${escapeHtml(media.absoluteUrl)}">${escapeHtml(name)}</a><br>`,
      control: this.control(),
    });
  }

  /** The form can't be sent until the user has removed the file or sent it again: it would arrive without the file. */
  onErrorEvent({ item }: UploadEnd): void {
    this.keepFocus();
    this.uploads().fail({ file: item._file, reason: item.refusal, control: this.control() });
  }

  /** Removes a file that is still being sent, or waits for it. */
  protected leaveOut(item: FileItem): void {
    this.keepFocus();
    item.remove();
  }

  protected forgetFailure(file: File): void {
    this.keepFocus();
    this.uploads().forgetFailure(this.control(), file);
  }

  protected sendAgain(file: File): void {
    this.forgetFailure(file);
    this.button().send([file]);
  }

  async removeFile(event: Event, id: string): Promise<void> {
    event.preventDefault();
    const file = this.files().find(({ media_id }) => media_id === id);
    if (!file || file.isRemoving) return;
    this.hasRemovalFailed.set(false);
    await this.uploads()
      .remove(file)
      .catch(() => this.hasRemovalFailed.set(true));
    this.keepFocus();
  }

  /** Call when a file's row is about to be removed: the button that has the focus may be in it. */
  private keepFocus(): void {
    if (!this.element.contains(document.activeElement)) return;
    const restore = () => {
      if (document.activeElement === document.body)
        this.element.querySelector('button')?.focus({ preventScroll: true });
    };
    afterNextRender(restore, { injector: this.injector });
  }
}

/** Makes a control invalid until the returned function is called. */
function makeInvalid(control: AbstractControl): () => void {
  const check = () => ({ unsentFile: true });
  control.addValidators(check);
  control.updateValueAndValidity();
  return () => {
    control.removeValidators(check);
    control.updateValueAndValidity();
  };
}
