import type {
  HttpErrorResponse,
  HttpResponse,
  HttpSentEvent,
  HttpUploadProgressEvent,
} from '@angular/common/http';
import { signal } from '@angular/core';
import { ErrorResponse } from '@qov/core/data';
import { FileItem } from './file-item.class';
import { FileLikeObject } from './file-like-object.class';
import { type FileClass, FileType } from './file-type.class';
import type { FileUploaderService, UploadHeader } from './file-uploader.service';
import type { UploadReply } from './upload-reply';

export interface FilterFunction {
  name: string;
  /** Returns true to accept the file. */
  fn: (file: FileLikeObject, options: FileUploaderOptions) => boolean;
}

export interface FileUploaderOptions {
  uploaderService: FileUploaderService;
  /** Send files as soon as they are added. */
  autoUpload?: boolean;
  filters?: FilterFunction[];
  removeAfterUpload?: boolean;
  /** The largest number of files in the queue. Finished ones count until they are dropped from it. */
  queueLimit?: number;
  maxFileSize?: number;
  /** Extensions and media types to take, written as in the `accept` of a file input. */
  accept?: string;
  allowedFileType?: FileClass[];
  allowedMimeType?: string[];
  /** Form fields that go with every request. */
  additionalParameter?: Record<string, unknown>;
  parametersBeforeFiles?: boolean;
  headers?: UploadHeader[];
}

/** Takes files in, sends them one after the other, and tells its owner through the hooks. */
export class FileUploader {
  options: FileUploaderOptions;
  _nextIndex = 0;
  private readonly items = signal<readonly FileItem[]>([]);
  private readonly busy = signal(false);
  private readonly percent = signal(0);

  onAfterAddingFile: (item: FileItem) => void = () => {};
  onWhenAddingFileFailed: (
    file: FileLikeObject,
    filter: FilterFunction,
    options: FileUploaderOptions,
  ) => void = () => {};
  onAfterAddingAll: (items: FileItem[]) => void = () => {};
  onBeforeUploadItem: (item: FileItem) => void = () => {};
  onBuildItemForm: (item: FileItem, form: FormData) => void = () => {};
  /** Called when a request is sent: at least once for each chunk. */
  onStart: (event: HttpSentEvent, item: FileItem) => void = () => {};
  onProgressItem: (item: FileItem, progress: number, event: HttpUploadProgressEvent) => void = () => {};
  onProgressAll: (progress: number) => void = () => {};
  /** Called when a chunk other than the last has arrived, before the next one is sent. */
  onCompleteChunk: (item: FileItem, ...reply: UploadReply) => void = () => {};
  onErrorChunk: (item: FileItem, ...reply: UploadReply) => void = () => {};
  onSuccessItem: (item: FileItem, ...reply: UploadReply) => void = () => {};
  onErrorItem: (item: FileItem, ...reply: UploadReply) => void = () => {};
  onCancelItem: (item: FileItem) => void = () => {};
  onCompleteItem: (item: FileItem, ...reply: UploadReply) => void = () => {};
  onRemoveItem: (item: FileItem) => void = () => {};
  /** The server has deleted what it had of a file whose upload was given up. */
  onDiscardItem: (item: FileItem) => void = () => {};
  onCompleteAll: () => void = () => {};

  constructor(options: FileUploaderOptions) {
    this.options = { ...options };
  }

  get queue(): readonly FileItem[] {
    return this.items();
  }
  /** An item is under way, or its hooks are still running. */
  get isUploading(): boolean {
    return this.busy();
  }
  get progress(): number {
    return this.percent();
  }
  get uploaderService(): FileUploaderService {
    return this.options.uploaderService;
  }

  setOptions(options: Partial<FileUploaderOptions>): void {
    Object.assign(this.options, options);
  }

  /** `filters` names some of the queue's filters, or brings others in their place. Without it, all of them apply. */
  addToQueue(files: Iterable<File>, options = this.options, filters?: FilterFunction[] | string): void {
    const chosen = this._getFilters(filters);
    const added: FileItem[] = [];
    for (const file of files) {
      const candidate = new FileLikeObject(file);
      const refusing = chosen.find(({ fn }) => !fn(candidate, options));
      if (refusing) {
        this.onWhenAddingFileFailed(candidate, refusing, options);
        continue;
      }
      const item = new FileItem(this, file);
      added.push(item);
      this.items.update((items) => [...items, item]);
      this.onAfterAddingFile(item);
    }
    if (added.length) {
      this.onAfterAddingAll(added);
      this.percent.set(this._getTotalProgress());
    }
    if (this.options.autoUpload) this.uploadAll();
  }

  /** Sends the item now, or in its turn when another one is under way. */
  uploadItem(value: FileItem | number): void {
    const item = this.itemAt(value);
    item._prepareToUploading();
    if (this.isUploading) return;
    this.busy.set(true);
    item._onBeforeUpload();
    // Each hook may cancel or drop the item.
    if (item.isUploading) this.onBeforeUploadItem(item);
    if (item.isUploading) this.uploaderService.uploadFile(item, this.options);
  }

  uploadAll(): void {
    const waiting = this.getNotUploadedItems().filter((item) => !item.isUploading && !item.isRemoving);
    for (const item of waiting) item._prepareToUploading();
    waiting[0]?.upload();
  }

  /** Stops the item when it is under way; the next one in order follows. */
  cancelItem(value: FileItem | number): void {
    const item = this.itemAt(value);
    if (item.isUploading) this.uploaderService.stopUpload(item);
  }

  cancelAll(): void {
    for (const item of this.queue) item._withdraw();
    for (const item of this.queue) item.cancel();
  }

  removeFromQueue(value: FileItem | number): void {
    const item = this.itemAt(value);
    if (!this.queue.includes(item)) return;
    item.cancel();
    this.items.update((items) => items.filter((other) => other !== item));
    this.percent.set(this._getTotalProgress());
    this.onRemoveItem(item);
  }

  clearQueue(): void {
    this.cancelAll();
    for (const item of this.queue) item.remove();
  }

  getNotUploadedItems(): FileItem[] {
    return this.queue.filter((item) => !item.isUploaded);
  }

  /** The files that wait for their upload, in the order of sending. */
  getReadyItems(): FileItem[] {
    return this.queue
      .filter((item) => item.isReady && !item.isUploading)
      .sort((one, other) => one.index! - other.index!);
  }

  getIsErrorItems(): FileItem[] {
    return this.queue.filter((item) => item.isError);
  }

  onProgress(event: HttpUploadProgressEvent, item: FileItem): void {
    const sent = (100 * event.loaded) / (event.total || event.loaded || 1);
    const progress = Math.round((100 * item.getCurrentChunk() + sent) / (item.getTotalChunks() || 1));
    this.percent.set(this._getTotalProgress(progress));
    item._onProgress(progress);
    this.onProgressItem(item, progress, event);
    this.onProgressAll(this.progress);
  }

  onLoad({ body, status, headers }: HttpResponse<UploadReply[0]>, item: FileItem): void {
    const reply: UploadReply = [body, status, headers];
    if (item.getCurrentChunk() + 1 >= item.getTotalChunks()) {
      this._onSuccessItem(item, ...reply);
      this._onCompleteItem(item, ...reply);
      return;
    }
    this.onCompleteChunk(item, ...reply);
    item._onCompleteChunk(...reply);
    this.percent.set(this._getTotalProgress());
  }

  onError(failure: HttpErrorResponse, item: FileItem): void {
    const reply: UploadReply = [failure.error, ErrorResponse.of(failure).status, failure.headers];
    if (item.fileChunks) {
      item._onErrorChunk(...reply);
      this.onErrorChunk(item, ...reply);
    } else {
      this._onErrorItem(item, ...reply);
      this._onCompleteItem(item, ...reply);
    }
  }

  onAbort(_error: unknown, item: FileItem): void {
    item._onCancel();
    this.onCancelItem(item);
    this.percent.set(this._getTotalProgress());
    this.startNext();
  }

  _onBuildItemForm(item: FileItem, form: FormData): void {
    item._onBuildForm(form);
    this.onBuildItemForm(item, form);
  }

  _onErrorItem(item: FileItem, ...reply: UploadReply): void {
    item._onError(...reply);
    this.onErrorItem(item, ...reply);
  }

  _onCompleteItem(item: FileItem, ...reply: UploadReply): void {
    item._onComplete(...reply);
    this.onCompleteItem(item, ...reply);
    // `removeOnline` calls this too, perhaps while another file is being sent: that one starts the next file.
    if (this.queue.some((other) => other !== item && other.isUploading)) return;
    if (this.startNext()) return;
    this.onCompleteAll();
    this.percent.set(this._getTotalProgress());
  }

  private _onSuccessItem(item: FileItem, ...reply: UploadReply): void {
    item._onSuccess(...reply);
    this.onSuccessItem(item, ...reply);
  }

  private startNext(): boolean {
    const [next] = this.getReadyItems();
    this.busy.set(false);
    next?.upload();
    return next !== undefined;
  }

  private itemAt(value: FileItem | number): FileItem {
    return typeof value === 'number' ? this.queue[value]! : value;
  }

  private _getFilters(choice?: FilterFunction[] | string): FilterFunction[] {
    if (Array.isArray(choice)) return choice;
    const { allowedMimeType, allowedFileType, accept, maxFileSize, queueLimit, filters = [] } = this.options;
    // The order counts: the user reads the reason of the first filter that refuses the file.
    const all: FilterFunction[] = [
      { name: 'mimeType', fn: ({ type }) => allowedMimeType?.includes(type) ?? true },
      { name: 'fileType', fn: (file) => allowedFileType?.includes(FileType.getMimeClass(file)) ?? true },
      { name: 'accept', fn: (file) => FileType.isAccepted(file, accept) },
      { name: 'fileSize', fn: ({ size = 0 }) => !maxFileSize || size <= maxFileSize },
      { name: 'queueLimit', fn: () => !queueLimit || this.queue.length < queueLimit },
      ...filters,
    ];
    if (!choice) return all;
    const names = choice.split(/[\s,]+/);
    return all.filter(({ name }) => names.includes(name));
  }

  private _getTotalProgress(current = 0): number {
    if (this.options.removeAfterUpload) return current;
    if (!this.queue.length) return 0;
    const finished = this.queue.filter((item) => item.isUploaded).length;
    return Math.round((100 * finished + current) / this.queue.length);
  }

  // This app doesn't use the members below.

  getIndexOfItem(value: FileItem | number): number {
    return typeof value === 'number' ? value : this.queue.indexOf(value);
  }

  isFile(value: unknown): value is File {
    return value instanceof File;
  }

  isFileLikeObject(value: unknown): value is FileLikeObject {
    return value instanceof FileLikeObject;
  }

  getAllItems(): FileItem[] {
    return [...this.queue];
  }

  getIsCancelItems(): FileItem[] {
    return this.queue.filter((item) => item.isCancel);
  }

  getIsSuccessItems(): FileItem[] {
    return this.queue.filter((item) => item.isSuccess);
  }
}
