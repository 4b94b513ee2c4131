import { inject, Injectable } from '@angular/core';
import { FileUploaderService, type LostChunk, type UploadResponse } from '@qov/core/chunk-file-upload';
import { whyFailed } from '@qov/core/data';
import { TokenStorage } from '@qov/core/services';
import { catchError, map, of, throwError, type Observable } from 'rxjs';

type Stored = UploadResponse['data'];

/** The phone's clock may differ from the server's by this much. */
const CLOCK_ERROR_MS = 60_000;

/** Attributes of a media record that repeat the fields of the upload request that created it. */
const SHARED_ATTRIBUTES = ['bytes', 'total_chunks', 'current_chunk', 'is_secure', 'position'];

/** Stores files as the API's media records. */
@Injectable({ providedIn: 'root' })
export class MediaService extends FileUploaderService {
  private readonly tokens = inject(TokenStorage);

  constructor() {
    super();
    this.init(
      {
        createEntry: '/api/media/',
        updateEntry: '/api/media/#id#/',
        deleteEntry: '/api/media/#id#/',
        downloadEntry: '/api/media/#id#/',
      },
      { updateMethod: 'PATCH', tokenPattern: 'Bearer #token#', chunkSize: 3 * 1024 * 1024 },
    );
  }

  /** Looks for the record among the newest ones. Visitors may not list any, so their lost chunks are never found. */
  protected override findLost(chunk: LostChunk): Observable<Stored> {
    if (!this.tokens.get().isValid()) return of(undefined);
    return this.get(`${this.links.createEntry}?sort=-created&page[size]=20`).pipe(
      map((list) =>
        (list as { data: Stored[] }).data.find((record) => !this.isKnown(record?.id) && isOf(chunk, record)),
      ),
      // Some users may upload files but not list them.
      catchError((failure: unknown) =>
        whyFailed(failure).isRefused ? of(undefined) : throwError(() => failure),
      ),
    );
  }
}

function isOf({ form, since }: LostChunk, record: Stored): boolean {
  const { file, file_url, created, ...members } = record?.attributes ?? {};
  const isWhole = !!file_url || Number(form.get('total_chunks')) > 1;
  const isOlder = Date.parse(String(created)) < since - CLOCK_ERROR_MS;
  const sent = nameOf((form.get('file') as File).name);
  return (
    isWhole &&
    !isOlder &&
    nameOf(String(file)).startsWith(sent) &&
    SHARED_ATTRIBUTES.every((name) => String(form.get(name) ?? false) === String(members[name] ?? false))
  );
}

/**
 * The letters and digits of a file's name, without its extension. The server may replace all other characters,
 * and add some at the end.
 */
const nameOf = (path: string) =>
  path
    .split('/')
    .at(-1)!
    .replace(/\.[^.]*$/, '')
    .normalize('NFD')
    .replace(/[^a-z\d]/gi, '')
    .toLowerCase();
