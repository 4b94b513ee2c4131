import {
  afterRenderEffect,
  Component,
  computed,
  inject,
  Injector,
  linkedSignal,
  resource,
  signal,
  untracked,
  type Type,
} from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FileUploader, type FileItem } from '@qov/core/chunk-file-upload';
import { ErrorResponse, modelOfField, type AbstractForm } from '@qov/core/data';
import {
  DropOverlayComponent,
  DropZoneComponent,
  UploadQueueComponent,
  type MediaService,
} from '@qov/core/media';
import { BrevaneDataStore } from '@qov/core/services';
import { firstValueFrom, map } from 'rxjs';
import { follow } from '../../control-changes';
import { uploadsOf } from '../../form-uploads';
import { BuilderInput } from '../builder-input';
import { Toaster } from '../button-admin/toaster.service';
import { BuilderFormFilesCardComponent, type PlacedFile } from '../files-card/files-card.component';
import { readOwnList } from '../own-list';
import { ReadAgainComponent } from '../read-again.component';

interface UploadOptions {
  /** Loads the service that sends the files: it has no place in the app's start. */
  service: () => Promise<Type<MediaService>>;
  /** Form fields that go with each file: their values, or how to work them out from it, the form and the files shown. */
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
    qov-upload-queue {
      margin-block: var(--qov-space-3);
    }
  `,
})
export class BuilderFormFilesComponent extends BuilderInput {
  private readonly store = inject(BrevaneDataStore);
  private readonly injector = inject(Injector);
  private readonly toaster = inject(Toaster);

  private readonly options = computed(() => this.config().options as UploadOptions);
  private readonly name = computed(() => this.config().name!);
  protected readonly service = resource({
    params: () => this.options().service,
    loader: ({ params: load }) => load(),
  });
  protected readonly uploader = computed(() => {
    const service = this.service.hasValue() ? this.service.value() : undefined;
    return service && untracked(() => this.makeUploader(service));
  });

  protected readonly ownList = readOwnList(this.group, this.config);
  private readonly ids = follow(this.control, ({ value }) =>
    ((value ?? []) as { id?: string }[]).flatMap(({ id }) => id ?? []).join(),
  );
  protected readonly records = rxResource({
    params: () => this.ids() || undefined,
    stream: ({ params: id__in }) =>
      this.store
        .findAll(modelOfField(this.store, this.config())!, { filter: { id__in }, page: { size: 100 } })
        .pipe(map((found) => found.getModels() as PlacedFile[])),
  });
  readonly files = linkedSignal<PlacedFile[] | undefined, PlacedFile[]>({
    source: () => (this.ids() ? (this.records.hasValue() ? this.records.value() : undefined) : []),
    computation: (found, before) => joined(before?.value ?? [], found),
  });
  protected readonly isOver = signal(false);

  constructor() {
    super();
    afterRenderEffect((onCleanup) => {
      const uploader = this.uploader();
      if (uploader) onCleanup(uploadsOf(this.group()).join(uploader));
    });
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
      next: () => this.drop(id),
      error: () => this.toaster.error('Não foi possível remover a imagem.'),
    });
  }

  async positionChange(files: PlacedFile[]): Promise<void> {
    const moved = files.filter((file) => file.hasDirtyAttributes);
    const saves = await Promise.allSettled(moved.map((file) => firstValueFrom(file.save())));
    const failures = saves.flatMap((save, at) =>
      save.status === 'rejected' ? { id: moved[at]!.id, reason: save.reason as unknown } : [],
    );
    // Somebody else has deleted it.
    const gone = failures.filter(({ reason }) => reason instanceof ErrorResponse && reason.status === 404);
    for (const { id } of gone) this.drop(id);
    if (failures.length > gone.length)
      await this.toaster.error('Não foi possível salvar a ordem das imagens. Mova uma delas de novo.');
  }

  private drop(id: string): void {
    this.files.update((files) => files.filter((file) => file.id !== id));
    const rows = (this.control().value ?? []) as { id?: string }[];
    const place = rows.findIndex((row) => row.id === id);
    if (place >= 0) (this.group() as AbstractForm).formArrayRemoveAt(this.name(), place);
  }

  private makeUploader(service: Type<MediaService>): FileUploader {
    const uploader = new FileUploader({ uploaderService: this.injector.get(service) });
    uploader.onBeforeUploadItem = (item) => {
      item.withCredentials = false;
      uploader.setOptions({ additionalParameter: this.parametersOf(item) });
    };
    uploader.onSuccessItem = (_item, response) => {
      const id = response?.data?.id;
      if (!id) return;
      const file = this.store.createRecord(modelOfField(this.store, this.config())!, { id });
      (this.group() as AbstractForm).pushToFormArrayAttribute(this.name(), file);
    };
    // Its row offers no other try, and half a picture would stand among the product's.
    uploader.onErrorItem = (item) => uploader.uploaderService.discard(item);
    return uploader;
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

/** What was put in order stays so while more files arrive; until the server has answered, nothing changes. */
function joined(shown: PlacedFile[], found?: PlacedFile[]): PlacedFile[] {
  if (!found) return shown;
  const stays = shown.filter(({ id }) => found.some((file) => file.id === id));
  return [...stays, ...found.filter(({ id }) => !stays.some((file) => file.id === id))];
}
