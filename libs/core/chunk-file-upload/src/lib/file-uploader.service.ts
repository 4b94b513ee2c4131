import {
  HttpClient,
  HttpErrorResponse,
  type HttpEvent,
  HttpEventType,
  HttpHeaders,
  HttpResponse,
} from '@angular/common/http';
import { inject } from '@angular/core';
import { ifNotFound, pathSegment, whyFailed } from '@qov/core/data';
import {
  defer,
  first,
  fromEvent,
  map,
  of,
  race,
  Subscription,
  switchMap,
  throwError,
  timeout,
  timer,
  type Observable,
  type ObservableInput,
} from 'rxjs';
import type { FileItem } from './file-item.class';
import type { FileUploaderOptions } from './file-uploader.class';
import type { LostChunk, UploadResponse } from './upload-reply';

/** A request without progress or an answer for this long counts as lost. */
const REQUEST_TIMEOUT_MS = 60_000;

export interface UploadHeader {
  name: string;
  value: string;
}

/** Addresses, in which "#id#" stands for the id of the record that the file becomes. */
export interface UploadLinks {
  createEntry: string;
  updateEntry: string;
  /** Empty where nothing is deleted on the server. */
  deleteEntry: string;
  downloadEntry: string;
}

const defaultLinks: UploadLinks = { createEntry: '', updateEntry: '', deleteEntry: '', downloadEntry: '' };

const defaultOptions = {
  createMethod: 'POST',
  updateMethod: 'POST',
  /** The header that carries `token`. Requests to the API need neither: `AppHttpInterceptor` adds their token. */
  authorizationHeaderName: 'Authorization',
  /** Value of that header, in which "#token#" stands for the token. */
  tokenPattern: '',
  token: '',
  /** Bytes in one request; 0 sends every file whole. */
  chunkSize: 0,
  fileParamName: 'file',
  totalChunkParamName: 'total_chunks',
  currentChunkParamName: 'current_chunk',
  bytesParamName: 'bytes',
  contentTypeParamName: 'content_type',
  extensionParamName: 'extension',
  /** The member of the first answer that names the new record. */
  idAttribute: 'id',
};

/** The running request of an item. */
interface Sending {
  answer: Subscription;
  /** Whether the whole request was sent, so that only the answer is missing. */
  isSent: boolean;
}

/** Sends files to the server, chunk by chunk, and reports the results to each file's queue. */
export abstract class FileUploaderService {
  links = { ...defaultLinks };
  options = { ...defaultOptions };
  additionalHeaders: Record<string, string> = {};
  readonly cancelError = 'UPLOAD CANCELED';
  private readonly http = inject(HttpClient);
  private readonly sendings = new WeakMap<FileItem, Sending>();
  /**
   * Ids of records that are known to belong to a file of this service. `findLost` must not take one of them for the
   * record of a lost chunk.
   */
  private readonly knownIds = new Set<string>();

  init(links: Partial<UploadLinks>, options: Partial<typeof defaultOptions>): void {
    this.links = { ...defaultLinks, ...links };
    this.options = { ...defaultOptions, ...options };
  }

  /** A step for subclasses: each upload request waits for it. */
  onBeforeUpload(_item: FileItem, _options: FileUploaderOptions): ObservableInput<unknown> {
    return of(true);
  }

  /** A step for subclasses before the headers that all requests share are put together. */
  onBeforeGetDefaultHeaders(): ObservableInput<unknown> {
    return of(true);
  }

  /** Sends the item's current chunk, after the pause or as soon as the phone is online again. */
  uploadFile(item: FileItem, options: FileUploaderOptions, pause = 0): void {
    const { chunkSize, createMethod, updateMethod } = this.options;
    if (chunkSize > 0 && !item.fileChunks) item.createFileChunk(chunkSize);
    const isFirst = item.getCurrentChunk() === 0;
    const link = isFirst ? this.links.createEntry : this.links.updateEntry;
    const id = item.getId();
    const body = this.buildPackageToSend(item, options);
    // A hook that adds to the form may have cancelled or dropped the item.
    if (!item.isUploading) return;

    const request = defer(() => this.onBeforeUpload(item, options)).pipe(
      switchMap(() => this._getRequestHeaders(item, options)),
      switchMap((headers) =>
        this.http.request<UploadResponse | null>(
          isFirst ? createMethod : updateMethod,
          id ? link.replace('#id#', pathSegment(id)) : link,
          {
            body,
            headers,
            withCredentials: item.withCredentials,
            observe: 'events',
            reportUploadProgress: true,
          },
        ),
      ),
    );
    const chunk = isFirst ? (item.lost ?? { form: body, since: Date.now() }) : undefined;
    const stored = item.lost ? this.findLost(item.lost) : of(undefined);
    const noAnswer = () => throwError(() => new HttpErrorResponse({ status: 0, statusText: 'No answer' }));
    const answered = stored.pipe(
      // If the lost chunk has reached the server, its record is the answer: sent again, the file would be
      // stored twice.
      switchMap((data) => (data ? of(new HttpResponse<UploadResponse>({ body: { data } })) : request)),
      timeout({ each: REQUEST_TIMEOUT_MS, with: noAnswer }),
    );

    // Set before the request starts, because the hooks of its first event may cancel the item.
    const sending = { answer: new Subscription(), isSent: false };
    this.sendings.set(item, sending);
    const isCurrent = () => this.sendings.get(item) === sending;
    sending.answer.add(
      connected(pause)
        .pipe(switchMap(() => answered))
        .subscribe({
          next: (event) => {
            if (isCurrent()) this.getEventMessage(event, item);
            else if (event.type === HttpEventType.Response) this.erase(item, id ?? this.idIn(event.body));
          },
          error: (error: HttpErrorResponse) => {
            if (!whyFailed(error).isRefused) item.lost ??= chunk;
            if (!isCurrent()) return this.erase(item, id);
            item.canRemove = true;
            item.uploader.onError(error, item);
          },
        }),
    );
  }

  buildPackageToSend(item: FileItem, options: FileUploaderOptions): FormData {
    const { file } = item;
    const names = this.options;
    const form = new FormData();
    const addFile = () => form.append(names.fileParamName, item.getCurrentChunkFile(), file.name);

    item.uploader._onBuildItemForm(item, form);
    if (!options.parametersBeforeFiles) addFile();
    for (const [name, value] of Object.entries(options.additionalParameter ?? {}))
      form.append(
        name,
        String(value).replace('{{file_name}}', () => file.name),
      );
    if (item.fileChunks) {
      form.append(names.totalChunkParamName, String(item.getTotalChunks()));
      form.append(names.currentChunkParamName, String(item.getCurrentChunk() + 1));
    }
    form.append(names.bytesParamName, String(file.size));
    form.append(names.contentTypeParamName, item.getContentType());
    form.append(names.extensionParamName, item.getFileExtension());
    if (options.parametersBeforeFiles) addFile();
    return form;
  }

  /** Cancels an item that is under way, also between two requests. */
  stopUpload(item: FileItem): void {
    if (!item.isUploading) return;
    const sending = this.sendings.get(item);
    const isLast = item.getCurrentChunk() + 1 >= item.getTotalChunks();
    this.sendings.delete(item);
    // The server may be storing the file already: wait for its answer, and delete the record that it names.
    if (sending?.isSent && (isLast || !item.getId())) item.startOver();
    else sending?.answer.unsubscribe();
    item.canRemove = true;
    item.uploader.onAbort(this.cancelError, item);
  }

  /** Deletes the item's record. Emits false when there is none, or when the user wants to keep it. */
  deleteEntry(item: FileItem, skipConfirmation = false): Observable<unknown> {
    const id = item.getId();
    if (!id || !this.links.deleteEntry) return of(false);
    if (!skipConfirmation && !confirm('Are you sure you want to delete this entry?')) return of(false);
    return this.deleteRecord(id);
  }

  /** Deletes what the server has of a file whose upload was given up. `onDiscardItem` is called afterwards. */
  discard(item: FileItem): void {
    this.erase(item, item.getId());
    item.startOver();
  }

  delete(url: string): Observable<unknown> {
    return this._getDefaultHeaders().pipe(switchMap((headers) => this.http.delete(url, { headers })));
  }

  get(url: string): Observable<unknown> {
    return this._getDefaultHeaders().pipe(switchMap((headers) => this.http.get(url, { headers })));
  }

  /**
   * The record that a lost chunk has probably created. That is sure enough to continue its upload, but not to
   * delete it.
   */
  protected findLost(_chunk: LostChunk): Observable<UploadResponse['data']> {
    return of(undefined);
  }

  protected isKnown(id?: string): boolean {
    return !!id && this.knownIds.has(id);
  }

  private _getDefaultHeaders(): Observable<HttpHeaders> {
    return defer(() => this.onBeforeGetDefaultHeaders()).pipe(
      map(() => {
        const { authorizationHeaderName: name, tokenPattern, token } = this.options;
        const signature =
          tokenPattern && token ? { [name]: tokenPattern.replace('#token#', () => token) } : {};
        return new HttpHeaders({ ...signature, ...this.additionalHeaders });
      }),
    );
  }

  private _getRequestHeaders(item: FileItem, options: FileUploaderOptions): Observable<HttpHeaders> {
    const own = [...(options.headers ?? []), ...item.headers];
    return this._getDefaultHeaders().pipe(
      map((defaults) => own.reduce((headers, { name, value }) => headers.set(name, value), defaults)),
    );
  }

  private erase(item: FileItem, id?: string): void {
    if (!id || !this.links.deleteEntry) return;
    connected()
      .pipe(switchMap(() => this.deleteRecord(id)))
      .subscribe({ next: () => item.uploader.onDiscardItem(item), error: () => undefined });
  }

  private deleteRecord(id: string): Observable<unknown> {
    return this.delete(this.links.deleteEntry.replaceAll('#id#', pathSegment(id))).pipe(
      // Somebody else has already deleted the record.
      ifNotFound(() => of(true)),
    );
  }

  private getEventMessage(event: HttpEvent<UploadResponse | null>, item: FileItem): void {
    const sending = this.sendings.get(item)!;
    switch (event.type) {
      case HttpEventType.Sent:
        return item.uploader.onStart(event, item);
      case HttpEventType.UploadProgress:
        sending.isSent = event.loaded === event.total;
        if (sending.isSent && !item.getId() && this.links.deleteEntry) item.canRemove = false;
        return item.uploader.onProgress(event, item);
      case HttpEventType.Response:
        sending.isSent = false;
        item.canRemove = true;
        if (item.getCurrentChunk() === 0) this.takeId(item, event.body);
        return item.uploader.onLoad(event, item);
    }
  }

  private takeId(item: FileItem, body: UploadResponse | null): void {
    const id = item.fileChunks && this.idIn(body);
    if (!id) return;
    this.knownIds.add(id);
    item.setId(id);
    item.lost = undefined;
  }

  private idIn(body: UploadResponse | null): string | undefined {
    const { idAttribute } = this.options;
    const id = body?.[idAttribute] || body?.data?.[idAttribute];
    return id ? String(id) : undefined;
  }

  // This app doesn't use the members below.

  addHeader(name: string, value: string): void {
    this.additionalHeaders[name] = value;
  }

  removeHeader(name: string): void {
    delete this.additionalHeaders[name];
  }
}

/**
 * Emits after the pause, but only once the phone is online: requests without a connection would use up the
 * chunk's retries.
 */
function connected(pause = 0): Observable<unknown> {
  const online = fromEvent(window, 'online').pipe(first());
  const paused: Observable<unknown> = pause ? race(timer(pause), online) : of(null);
  return paused.pipe(switchMap((): Observable<unknown> => (navigator.onLine ? of(null) : online)));
}
