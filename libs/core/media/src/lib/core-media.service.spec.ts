/*
 * Plays an upload whose first request breaks off, so that the client can't know whether the server
 * stored the chunk. `lose` brings the real `MediaService` and upload queue to the moment when the
 * newest records are requested. Each test then answers that list and checks whether the upload
 * adopts a record or sends the file again.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { FileUploader } from '@qov/core/chunk-file-upload';
import { type AuthToken, TokenStorage } from '@qov/core/services';
import { MediaService } from './core-media.service';

const MIB = 1024 * 1024;
const NEWEST = '/api/media/?sort=-created&page[size]=20';

describe('MediaService, when the answer to a first chunk is lost', () => {
  const lose = ({ size = 9, isSignedIn = true } = {}) => {
    // Also stops the clock that `new Date()` reads, so a record from `stored` counts as created
    // just now.
    vi.useFakeTimers();
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
    const token = { isValid: () => isSignedIn } as AuthToken;
    vi.spyOn(TestBed.inject(TokenStorage), 'get').mockReturnValue(token);
    const server = TestBed.inject(HttpTestingController);
    const queue = new FileUploader({ uploaderService: TestBed.inject(MediaService) });
    const send = () => {
      // The name is compared as `joao1`, without accent, signs and extension. The stored
      // `Joao_1_x7Kq.png` becomes `joao1x7kq`, which starts with it and therefore matches.
      queue.addToQueue([new File([new Uint8Array(size)], 'João (1).PNG')]);
      queue.uploadAll();
      server.expectOne('/api/media/').error(new ProgressEvent('error'));
      vi.advanceTimersByTime(1000);
    };
    send();
    return { server, queue, send };
  };
  afterEach(() => vi.useRealTimers());

  const stored = (changes: object = {}) => ({
    id: '5',
    type: 'Media',
    attributes: {
      file: 'media/Joao_1_x7Kq.png',
      file_url: '/media/Joao_1_x7Kq.png',
      bytes: 9,
      total_chunks: 1,
      current_chunk: 1,
      is_secure: false,
      created: new Date().toISOString(),
      ...changes,
    },
  });

  it('goes on with the record that came of it, and never takes one for two files', () => {
    const { server, queue, send } = lose();
    server.expectOne(NEWEST).flush({ data: [stored()] });
    send();
    // Record 5 already belongs to the first file, so it is passed over although it matches, and
    // the second file is sent anew.
    server.expectOne(NEWEST).flush({ data: [stored()] });
    server.expectOne('/api/media/').flush({ data: { id: '6' } });
    expect(queue.queue.map((item) => [item.isSuccess, item.getId()])).toEqual([
      [true, '5'],
      [true, '6'],
    ]);
  });

  it('sends only the other chunks of a large file', () => {
    const { server } = lose({ size: 4 * MIB });
    // With chunks of 3 MiB, 4 MiB make two. An unfinished file has no address yet, so `file_url`
    // may be null here, unlike for a single chunk.
    const part = stored({ bytes: 4 * MIB, total_chunks: 2, file_url: null });
    server.expectOne(NEWEST).flush({ data: [part] });
    const { method, body } = server.expectOne('/api/media/5/').request;
    expect([method, (body as FormData).get('current_chunk')]).toEqual(['PATCH', '2']);
  });

  // Each row breaks one condition of the match and leaves the others true.
  it.each([
    { what: 'another file', changes: { file: 'Joana.png' } },
    { what: 'a file of another size', changes: { bytes: 10 } },
    { what: 'a private file', changes: { is_secure: true } },
    { what: 'a file without its content', changes: { file_url: null } },
    { what: 'the same file from earlier', changes: { created: '2026-01-02T03:04:05Z' } },
  ])('does not take $what for it', ({ changes }) => {
    const { server } = lose();
    server.expectOne(NEWEST).flush({ data: [stored(changes)] });
    server.expectOne('/api/media/');
  });

  it('sends it again for those who may not list files', () => {
    const { server } = lose();
    server.expectOne(NEWEST).flush({}, { status: 403, statusText: 'No' });
    server.expectOne('/api/media/');
    TestBed.resetTestingModule();
    // Without a valid token the list isn't requested at all, and the upload follows directly.
    lose({ isSignedIn: false }).server.expectOne('/api/media/');
  });

  it('finds it also when the user cancels and tries again', () => {
    const { server, queue } = lose();
    // Unlike a 403, this failure leaves open whether a record exists, so the next try must ask for
    // the list again before it sends the file.
    server.expectOne(NEWEST).error(new ProgressEvent('error'));
    queue.queue[0]!.cancel();
    queue.queue[0]!.upload();
    server.expectOne(NEWEST).flush({ data: [stored()] });
    expect(queue.queue[0]!.isSuccess).toBe(true);
  });
});
