import {
  afterRenderEffect,
  Component,
  computed,
  type ElementRef,
  inject,
  Injector,
  linkedSignal,
  resource,
  signal,
  untracked,
  viewChild,
  type Type,
} from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FileUploader, type FileItem } from '@qov/core/chunk-file-upload';
import { modelOfField, whyFailed, type AbstractForm, type AbstractModel } from '@qov/core/data';
import {
  DropOverlayComponent,
  DropZoneComponent,
  UploadQueueComponent,
  type MediaService,
} from '@qov/core/media';
import { BrevaneDataStore } from '@qov/core/services';
import { firstValueFrom, map, type Observable } from 'rxjs';
import { BuilderFormComponent } from '../../builder-form.component';
import { follow } from '../../control-changes';
import { uploadsOf } from '../../form-uploads';
import { afterSaves } from '../after-saves';
import { BuilderInput } from '../builder-input';
import { Toaster } from '../button-admin/toaster.service';
import { BuilderFormFilesCardComponent, type PlacedFile } from '../files-card/files-card.component';
import { readOwnList } from '../own-list';
import { ReadAgainComponent } from '../read-again.component';

interface UploadOptions {
  /** Loads the upload service on demand, to keep it out of the app's first download. */
  service: () => Promise<Type<MediaService>>;
  /** Form fields sent with each file: values, or functions of the file, the form's value and the files shown. */
  additionalParameter?: Record<string, unknown>;
}

/** The pictures that belong to a record. They are sent, put in order and deleted at once, without the form's save. */
@Component({
  selector: 'qov-form-media',
  imports: [
    BuilderFormFilesCardComponent,
    DropOverlayComponent,
    DropZoneComponent,
    ReadAgainComponent,
    UploadQueueComponent,
  ],
  templateUrl: './files.component.html',
  styles: `
    :host {
      display: block;
    }
    qov-drop-zone,
    qov-upload-queue {
      margin-block-end: var(--qov-space-3);
    }
  `,
})
export class BuilderFormFilesComponent extends BuilderInput {
  private readonly store = inject(BrevaneDataStore);
  private readonly injector = inject(Injector);
  private readonly toaster = inject(Toaster);

  private readonly options = computed(() => this.config().options as UploadOptions);
  private readonly name = computed(() => this.config().name!);
  private readonly form = computed(() => this.group() as AbstractForm);
  private readonly host = inject(BuilderFormComponent);
  protected readonly service = resource({
    params: () => this.options().service,
    loader: ({ params: load }) => load(),
  });
  protected readonly uploader = computed(() => {
    const service = this.service.hasValue() ? this.service.value() : undefined;
    // The uploader puts files into the record that it was made for, so another record in the form needs a new
    // one.
    const record = this.form().entity;
    return service && untracked(() => this.makeUploader(service, record));
  });

  protected readonly ownList = readOwnList(this.group, this.config);
  private readonly ids = follow(this.control, ({ value }) =>
    ((value ?? []) as { id?: string }[]).flatMap(({ id }) => id ?? []).join(),
  );
  protected readonly records = rxResource({
    params: () => this.ids() || undefined,
    stream: ({ params }) => this.read(params),
  });
  readonly files = linkedSignal<PlacedFile[] | undefined, PlacedFile[]>({
    source: () => (this.ids() ? (this.records.hasValue() ? this.records.value() : undefined) : []),
    computation: (found, before) => joined(before?.value ?? [], found),
  });
  protected readonly isOver = signal(false);
  private readonly box = viewChild.required<ElementRef<HTMLElement>>('box');
  private ordering = Promise.resolve();

  constructor() {
    super();
    afterRenderEffect((onCleanup) => {
      const uploader = this.uploader();
      if (uploader) onCleanup(uploadsOf(this.group()).join(uploader));
    });
    afterSaves(this.group, () => this.records.reload());
  }

  onFileSelected(): void {
    this.onFileOver(false);
    this.startUploader();
  }

  onFileOver(isOver: boolean): void {
    this.isOver.set(isOver);
  }

  startUploader(): void {
    this.uploader()?.uploadAll();
  }

  delete({ id }: PlacedFile): void {
    this.store.deleteRecord(modelOfField(this.store, this.config())!, id).subscribe({
      next: () => {
        const box = this.box().nativeElement;
        // The button that had the focus is removed with its card.
        if (box.contains(document.activeElement)) box.focus();
        this.drop(id);
      },
      error: () => this.toaster.error('Não foi possível remover a imagem.'),
    });
  }

  /** Saves one arrangement of the pictures after the other, so that the last one stays. */
  positionChange(files: PlacedFile[]): Promise<void> {
    this.ordering = this.ordering.then(() => this.saveOrder(files));
    return this.ordering;
  }

  private async saveOrder(files: PlacedFile[]): Promise<void> {
    await this.readStoredPositions(files);
    const moved = files.filter((file) => file.hasDirtyAttributes);
    const saves = await Promise.allSettled(moved.map((file) => firstValueFrom(file.save())));
    const failures = saves.flatMap((save, at) =>
      save.status === 'rejected' ? { id: moved[at]!.id, reason: save.reason as unknown } : [],
    );
    // Another user has deleted these files, so they leave the list without an error message.
    const gone = failures.filter(({ reason }) => whyFailed(reason).isNotFound);
    for (const { id } of gone) this.drop(id);
    if (failures.length > gone.length)
      void this.toaster.error('Não foi possível salvar a ordem das imagens. Mova uma delas de novo.');
  }

  /**
   * Reads the stored positions again before a save: another user may have moved the pictures, and only those
   * whose position differs from the stored one are saved.
   */
  private async readStoredPositions(files: PlacedFile[]): Promise<void> {
    const ids = files.map(({ id }) => id).join();
    const stored = await firstValueFrom(this.read(ids)).catch(() => []);
    for (const file of files) {
      const { id, position } = file;
      const known = stored.find((one) => one.id === id);
      if (!known) continue;
      file.takeOver(known, ['position']);
      file.position = position;
    }
  }

  private read(id__in: string): Observable<PlacedFile[]> {
    return this.store
      .findAll(modelOfField(this.store, this.config())!, { filter: { id__in }, page: { size: 100 } })
      .pipe(map((found) => found.getModels() as PlacedFile[]));
  }

  private drop(id: string): void {
    this.files.update((files) => files.filter((file) => file.id !== id));
    const rows = (this.control().value ?? []) as { id?: string }[];
    const place = rows.findIndex((row) => row.id === id);
    if (place >= 0) this.form().formArrayRemoveAt(this.name(), place);
  }

  private makeUploader(service: Type<MediaService>, record?: AbstractModel): FileUploader {
    const uploader = new FileUploader({ uploaderService: this.injector.get(service) });
    this.host.destroyRef.onDestroy(() => this.leave(uploader, record));
    uploader.onBeforeUploadItem = (item) => {
      item.withCredentials = false;
      uploader.setOptions({ additionalParameter: this.parametersOf(item) });
    };
    uploader.onSuccessItem = (_item, response) => {
      const id = response?.data?.id;
      if (!id || this.form().entity !== record) return;
      const file = this.store.createRecord(modelOfField(this.store, this.config())!, { id });
      this.form().pushToFormArrayAttribute(this.name(), file);
    };
    // The incomplete file must not stay among the record's pictures. Another try sends it from the start.
    uploader.onErrorItem = (item) => uploader.uploaderService.discard(item);
    return uploader;
  }

  /** Deletes the uploaded pictures of a new record that is left without being saved. */
  private leave(uploader: FileUploader, record?: AbstractModel): void {
    // If `isFramed()` is false, this form is part of another one, which may still be saved.
    if (!this.host.isFramed() || this.form().entity !== record || this.form().mayBeStored) return;
    uploader.cancelAll();
    for (const item of uploader.queue) uploader.uploaderService.discard(item);
  }

  private parametersOf(item: FileItem): Record<string, unknown> {
    const parameters = Object.entries(this.options().additionalParameter ?? {});
    const form: unknown = this.group().value;
    return Object.fromEntries(
      parameters.map(([name, value]) => [
        name,
        typeof value === 'function' ? value(item, form, this.files()) : value,
      ]),
    );
  }
}

/**
 * Keeps the user's order and adds new files at the end. While the server has not answered, the list stays as it
 * is.
 */
function joined(shown: PlacedFile[], found?: PlacedFile[]): PlacedFile[] {
  if (!found) return shown;
  const stays = shown.filter(({ id }) => found.some((file) => file.id === id));
  return [...stays, ...found.filter(({ id }) => !stays.some((file) => file.id === id))];
}
