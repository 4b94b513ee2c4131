import { inject, Injectable } from '@angular/core';
import { FileUploaderService, type LostChunk, type UploadResponse } from '@qov/core/chunk-file-upload';
import { isRefusal, TokenStorage } from '@qov/core/services';
import { catchError, map, of, throwError, type Observable } from 'rxjs';

type Stored = UploadResponse['data'];

/** How wrong the phone's clock may be. */
const CLOCK_ERROR = 60_000;

/** Members of a record that say the same as the form from which it was made. */
const SAME = ['bytes', 'total_chunks', 'current_chunk', 'is_secure', 'position'];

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

  /** Looks among the newest records. Visitors may not list any: what they lost stays where it is. */
  protected override findLost(chunk: LostChunk): Observable<Stored> {
    if (!this.tokens.get().isValid()) return of(undefined);
    return this.get(`${this.links.createEntry}?sort=-created&page[size]=20`).pipe(
      map((list) =>
        (list as { data: Stored[] }).data.find((record) => !this.isKnown(record?.id) && isOf(chunk, record)),
      ),
      // Who may send files need not be allowed to list them.
      catchError((failure: unknown) => (isRefusal(failure) ? of(undefined) : throwError(() => failure))),
    );
  }
}

function isOf({ form, since }: LostChunk, record: Stored): boolean {
  const { file, file_url, created, ...members } = record?.attributes ?? {};
  const isWhole = !!file_url || Number(form.get('total_chunks')) > 1;
  const isOlder = Date.parse(String(created)) < since - CLOCK_ERROR;
  const sent = nameOf((form.get('file') as File).name);
  return (
    isWhole &&
    !isOlder &&
    nameOf(String(file)).startsWith(sent) &&
    SAME.every((name) => String(form.get(name) ?? false) === String(members[name] ?? false))
  );
}

/** What is left of a file's name when the server makes it fit for an address, or tells it from another. */
const nameOf = (path: string) =>
  path
    .split('/')
    .at(-1)!
    .replace(/\.[^.]*$/, '')
    .normalize('NFD')
    .replace(/[^a-z\d]/gi, '')
    .toLowerCase();
