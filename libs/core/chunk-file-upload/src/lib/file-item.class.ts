import { signal } from '@angular/core';
import { ErrorResponse } from '@qov/core/data';
import { FileChunk } from './file-chunk.class';
import { FileLikeObject } from './file-like-object.class';
import type { FileUploader } from './file-uploader.class';
import type { UploadHeader } from './file-uploader.service';
import type { LostChunk, UploadReply } from './upload-reply';

/** How long a file is shown as being removed before it is deleted. */
const REMOVAL_DELAY_MS = 600;

const LONGEST_PAUSE_MS = 30_000;

/** A chunk that the server has answered this often in a row with an error of its own (5xx) is not sent again. */
const MOST_SERVER_ERRORS = 3;

/** One file in a queue, with the state of its upload and the id of its record on the server. */
export class FileItem {
  headers: UploadHeader[] = [];
  withCredentials = true;
  /** Place in the order of sending, counted from 1 over the life of the queue. */
  index?: number;
  chunkTotalRetries = 10;
  /** Failures since the last chunk that arrived. */
  chunkRetries = 0;
  /** How many of the latest failures in a row were answers with a status of 500 or more. */
  private serverErrors = 0;
  readonly file: FileLikeObject;
  fileChunks?: FileChunk;
  lost?: LostChunk;
  private id?: string;

  private readonly state = signal<'new' | 'uploading' | 'success' | 'error' | 'cancelled'>('new');
  private readonly ready = signal(false);
  private readonly removing = signal(false);
  private readonly removable = signal(true);
  private readonly percent = signal(0);
  private readonly refused = signal('');

  onBeforeUpload: () => void = () => {};
  onBuildForm: (form: FormData) => void = () => {};
  onProgress: (progress: number) => void = () => {};
  onSuccess: (...reply: UploadReply) => void = () => {};
  onError: (...reply: UploadReply) => void = () => {};
  onCancel: () => void = () => {};
  onComplete: (...reply: UploadReply) => void = () => {};
  onCompleteChunk: (...reply: UploadReply) => void = () => {};

  constructor(
    readonly uploader: FileUploader,
    readonly _file: File,
  ) {
    this.file = new FileLikeObject(_file);
  }

  /** Has a place in the order of sending and is not finished. */
  get isReady(): boolean {
    return this.ready();
  }
  get isUploading(): boolean {
    return this.state() === 'uploading';
  }
  /** Finished, well or not. */
  get isUploaded(): boolean {
    return this.isSuccess || this.isError;
  }
  get isSuccess(): boolean {
    return this.state() === 'success';
  }
  get isError(): boolean {
    return this.state() === 'error';
  }
  /** Why the server has refused the file; empty if the upload has failed for another reason. */
  get refusal(): string {
    return this.refused();
  }
  get isCancel(): boolean {
    return this.state() === 'cancelled';
  }
  get isRemoving(): boolean {
    return this.removing();
  }
  get progress(): number {
    return this.percent();
  }

  /** False while the server creates the file's record: it could not be deleted, because its id is not known yet. */
  get canRemove(): boolean {
    return this.removable();
  }
  set canRemove(value: boolean) {
    this.removable.set(value);
  }

  getId(): string | undefined {
    return this.id;
  }

  setId(id: string): void {
    this.id = id;
  }

  /** Forgets the file's record on the server, so that the next upload begins with the first chunk. */
  startOver(): void {
    this.id = undefined;
    this.fileChunks = undefined;
    this.resetFailures();
  }

  /** Sends the file as soon as the queue is free; one that failed or was cancelled goes on where it stopped. */
  upload(): void {
    try {
      this.uploader.uploadItem(this);
    } catch (error) {
      // A hook threw an error: report it, and go on with the next file.
      reportError(error);
      this.uploader._onCompleteItem(this, null, 0);
      this.uploader._onErrorItem(this, null, 0);
    }
  }

  cancel(): void {
    this.uploader.cancelItem(this);
  }

  /** Drops the file from the queue, and cancels its upload. The record of a complete file stays on the server. */
  remove(): void {
    this.uploader.removeFromQueue(this);
  }

  /** Deletes the file on the server, then drops it from the queue. */
  removeOnline(): void {
    if (!this.canRemove || this.isRemoving) return;
    this.removing.set(true);
    this._withdraw();
    this.cancel();
    setTimeout(() => {
      this.uploader.uploaderService.deleteEntry(this, true).subscribe({
        next: () => {
          this.removing.set(false);
          this.remove();
          this.uploader._onCompleteItem(this);
        },
        error: () => this.removing.set(false),
      });
    }, REMOVAL_DELAY_MS);
  }

  getContentType(): string {
    return this._file.type;
  }

  getFileExtension(): string {
    return this._file.name.split('.').at(-1)!;
  }

  createFileChunk(chunkSize: number): void {
    this.fileChunks = new FileChunk(this._file, { byteStepSize: chunkSize });
  }

  /** The body of the next request: a chunk or, without chunks, the whole file. */
  getCurrentChunkFile(): Blob {
    return this.fileChunks?.getCurrentRawFileChunk() ?? this._file;
  }

  /** Counted from 0. */
  getCurrentChunk(): number {
    return this.fileChunks?.currentChunk ?? 0;
  }

  /** 1 for a file that is sent whole. An empty file has 0 chunks, and is sent in one request all the same. */
  getTotalChunks(): number {
    return this.fileChunks?.totalChunks ?? 1;
  }

  _prepareToUploading(): void {
    this.index ??= ++this.uploader._nextIndex;
    this.ready.set(true);
  }

  /** Takes a waiting file out of the order of sending. */
  _withdraw(): void {
    if (this.isUploading) return;
    this.index = undefined;
    this.ready.set(false);
  }

  _onBeforeUpload(): void {
    this.ready.set(true);
    this.state.set('uploading');
    this.percent.set(0);
    this.onBeforeUpload();
  }

  _onBuildForm(form: FormData): void {
    this.onBuildForm(form);
  }

  _onProgress(progress: number): void {
    this.percent.set(progress);
    this.onProgress(progress);
  }

  _onSuccess(...reply: UploadReply): void {
    this.end('success', 100);
    this.onSuccess(...reply);
  }

  _onError(...reply: UploadReply): void {
    const [error, status = 0] = reply;
    const why = ErrorResponse.of({ status, error });
    this.refused.set(why.isRefused ? why.details.join(' ') : '');
    this.end('error', 0);
    this.onError(...reply);
  }

  _onCancel(): void {
    this.end('cancelled', 0);
    this.onCancel();
  }

  _onComplete(...reply: UploadReply): void {
    this.onComplete(...reply);
    if (this.uploader.options.removeAfterUpload) this.remove();
  }

  _onCompleteChunk(...reply: UploadReply): void {
    this.resetFailures();
    this.fileChunks!.prepareNextChunk();
    // A hook may have cancelled or dropped the item. If it is uploaded again, it continues with the next chunk.
    if (!this.isUploading) return;
    this.sendChunk();
    this.onCompleteChunk(...reply);
  }

  /**
   * Sends the same chunk again, unless the server has refused it or too many tries have failed. A lost connection
   * gets more tries than a server that answers with errors: it mostly returns, and the user sees that it is gone.
   */
  _onErrorChunk(...reply: UploadReply): void {
    const [error, status = 0] = reply;
    const why = ErrorResponse.of({ status, error });
    this.serverErrors = status >= 500 ? this.serverErrors + 1 : 0;
    const isOver = this.serverErrors >= MOST_SERVER_ERRORS || this.chunkRetries > this.chunkTotalRetries;
    if (isOver || why.isRefused) {
      // Somebody has deleted the file's record meanwhile, so the next try needs a new one.
      if (why.isNotFound) this.startOver();
      this.uploader._onErrorItem(this, ...reply);
      this.uploader._onCompleteItem(this, ...reply);
      return;
    }
    this.chunkRetries++;
    this.sendChunk(Math.min(1000 * 2 ** (this.chunkRetries - 1), LONGEST_PAUSE_MS));
  }

  private resetFailures(): void {
    this.chunkRetries = 0;
    this.serverErrors = 0;
  }

  private sendChunk(pause?: number): void {
    this.uploader.uploaderService.uploadFile(this, this.uploader.options, pause);
  }

  private end(state: 'success' | 'error' | 'cancelled', progress: number): void {
    this.index = undefined;
    this.ready.set(false);
    this.state.set(state);
    this.percent.set(progress);
  }
}
