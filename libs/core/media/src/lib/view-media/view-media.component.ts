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

const PAGE_SIZE = 10;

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
    pageSize: PAGE_SIZE,
    options: { is_secure: false },
  };
  readonly modelPaginatorControls = signal<ModelPaginatorControls | undefined>(undefined);

  protected readonly isOver = signal(false);
  /** Names of the last chosen files that `uploader` has refused because of their type. */
  protected readonly refused = signal<readonly string[]>([]);
  /** Collects these names while the chosen files are added to the queue. */
  private readonly refusing: string[] = [];
  /** The file that could not be deleted, with the error. */
  protected readonly deletionFailure = signal<{ media: MediaModel; why: unknown } | undefined>(undefined);
  /** The files of the page, without those that are not completely uploaded: they are shown in the queue. */
  protected readonly medias = computed(() => {
    const parts = this.uploader.queue.filter((item) => !item.isSuccess).map((item) => item.getId());
    const files = (this.modelPaginatorControls()?.getEntries() ?? []) as MediaModel[];
    return files.filter(({ id }) => !parts.includes(id));
  });
  protected readonly bones = Array.from({ length: PAGE_SIZE }, (_, at) => at);
  private readonly list = viewChild.required<ElementRef<HTMLElement>>('list');

  constructor() {
    const { service, uploader } = this;
    uploader.onBeforeUploadItem = (item) => (item.withCredentials = false);
    uploader.onWhenAddingFileFailed = ({ name }) => this.refusing.push(name);
    uploader.onCompleteAll = () => this.getMedias();
    uploader.onDiscardItem = () => this.getMedias();
    uploader.onCancelItem = (item) => {
      // Deletes the incomplete file of a cancelled upload.
      if (!item.isRemoving) service.discard(item);
      // No upload is left: shows the files that were uploaded before the cancelled one.
      if (!uploader.getReadyItems().length) this.getMedias();
    };
    // Removing a row from the queue also deletes its file on the server.
    uploader.onRemoveItem = (item) => {
      const id = item.getId();
      if (id) this.store.deleteRecord(MediaModel, id).subscribe({ error: () => undefined });
    };
    // Running uploads go on after the page is closed. Failed ones are deleted, because nobody can try them again.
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
    this.deletionFailure.set(undefined);
    this.store.deleteRecord(MediaModel, media.id).subscribe({
      next: () => {
        const list = this.list().nativeElement;
        // The button that had the focus is removed with its card.
        if (list.contains(document.activeElement)) list.focus();
        this.getMedias();
      },
      error: (why: unknown) => this.deletionFailure.set({ media, why }),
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
