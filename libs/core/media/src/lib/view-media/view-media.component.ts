import { Component, computed, DestroyRef, type ElementRef, inject, signal, viewChild } from '@angular/core';
import {
  BuilderFormFilesCardComponent,
  FormSheetComponent,
  ModelPaginatorComponent,
  ReadAgainComponent,
  type ModelPaginatorControls,
  type PaginatorOptions,
} from '@qov/core/builder';
import { FileUploader } from '@qov/core/chunk-file-upload';
import {
  DropOverlayComponent,
  DropZoneComponent,
  MediaModel,
  MediaService,
  UploadQueueComponent,
} from '@qov/core/media';
import { BrevaneDataStore } from '@qov/core/services';

const PAGE = 10;

/** The shop's public files: staff adds some, sees them page by page and deletes them. */
@Component({
  selector: 'lumadrin-view-media',
  imports: [
    BuilderFormFilesCardComponent,
    DropOverlayComponent,
    DropZoneComponent,
    FormSheetComponent,
    ModelPaginatorComponent,
    ReadAgainComponent,
    UploadQueueComponent,
  ],
  templateUrl: './view-media.component.html',
  styleUrl: './view-media.component.css',
})
export class ViewMediaComponent {
  private readonly store = inject(BrevaneDataStore);

  private readonly service = inject(MediaService);
  readonly uploader = new FileUploader({ uploaderService: this.service, accept: 'image/*, .pdf, .kmz' });
  readonly modelPaginatorConfig: PaginatorOptions = {
    modelToPaginate: MediaModel,
    useDatastore: this.store,
    pageSize: PAGE,
    options: { is_secure: false },
  };
  readonly modelPaginatorControls = signal<ModelPaginatorControls | undefined>(undefined);

  protected readonly isOver = signal(false);
  /** Names of the files in the last choice that the library does not take. */
  protected readonly refused = signal<readonly string[]>([]);
  /** The same while a choice is being taken in. */
  private readonly refusing: string[] = [];
  /** The last file that was to be deleted, if it is still there. */
  protected readonly kept = signal<{ media: MediaModel; why: unknown } | undefined>(undefined);
  /** Without those of which the server has only a part: they still stand in the queue. */
  protected readonly medias = computed(() => {
    const parts = this.uploader.queue.filter((item) => !item.isSuccess).map((item) => item.getId());
    const files = (this.modelPaginatorControls()?.getEntries() ?? []) as MediaModel[];
    return files.filter(({ id }) => !parts.includes(id));
  });
  protected readonly bones = Array.from({ length: PAGE }, (_, at) => at);
  private readonly list = viewChild.required<ElementRef<HTMLElement>>('list');

  constructor() {
    const { service, uploader } = this;
    uploader.onBeforeUploadItem = (item) => (item.withCredentials = false);
    uploader.onWhenAddingFileFailed = ({ name }) => this.refusing.push(name);
    uploader.onCompleteAll = () => this.getMedias();
    uploader.onDiscardItem = () => this.getMedias();
    uploader.onCancelItem = (item) => {
      // Half a file is of no use to the library.
      if (!item.isRemoving) service.discard(item);
      // The last file was given up: those before it have arrived.
      if (!uploader.getReadyItems().length) this.getMedias();
    };
    // Whichever way a row goes, its file goes with it.
    uploader.onRemoveItem = (item) => {
      const id = item.getId();
      if (id) this.store.deleteRecord(MediaModel, id).subscribe({ error: () => undefined });
    };
    // What is on its way still arrives. What failed has nobody left to try it again.
    inject(DestroyRef).onDestroy(() => {
      uploader.onErrorItem = (item) => service.discard(item);
      uploader.getIsErrorItems().forEach((item) => service.discard(item));
    });
  }

  modelPaginatorControlsGetter(controls: ModelPaginatorControls): void {
    this.modelPaginatorControls.set(controls);
  }

  getMedias(): void {
    this.modelPaginatorControls()?.makeQuery();
  }

  delete(media: MediaModel): void {
    this.kept.set(undefined);
    this.store.deleteRecord(MediaModel, media.id).subscribe({
      next: () => {
        const list = this.list().nativeElement;
        // The button that was pressed goes with its card.
        if (list.contains(document.activeElement)) list.focus();
        this.getMedias();
      },
      error: (why: unknown) => this.kept.set({ media, why }),
    });
  }

  onFileSelected(): void {
    this.refused.set(this.refusing.splice(0));
    this.onFileOver(false);
    this.startUploader();
  }

  onFileOver(isOver: boolean): void {
    this.isOver.set(isOver);
  }

  startUploader(): void {
    this.uploader.uploadAll();
  }
}
