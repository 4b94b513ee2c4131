/*
 * Plays the server by hand against a real queue of real file items, with Angular's HTTP testing
 * backend and a fake clock, and checks which requests leave and which hooks report. A test fills a
 * queue with `sendAll`, claims the open request, answers, refuses or stalls it, and compares the
 * log `ended` with the expected order. Answers are handled synchronously, so the following request
 * is open as soon as the previous one is accepted. Retries, timeouts and late removals need the
 * clock to be moved on. The service is one instance per test, so options changed on it also reach
 * the queue.
 */
import { HttpEventType, provideHttpClient } from '@angular/common/http';
import {
  HttpTestingController,
  provideHttpClientTesting,
  type TestRequest,
} from '@angular/common/http/testing';
import { Injectable } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { of, Subject } from 'rxjs';
import { FileItem } from './file-item.class';
import { FileUploader, type FileUploaderOptions } from './file-uploader.class';
import { FileUploaderService } from './file-uploader.service';

@Injectable({ providedIn: 'root' })
class Papers extends FileUploaderService {
  constructor() {
    super();
    // Updates and deletions share this address, so tests tell them apart by their method, PUT or
    // DELETE.
    const entry = '/papers/#id#/';
    this.init(
      { createEntry: '/papers/', updateEntry: entry, deleteEntry: entry },
      { updateMethod: 'PUT', chunkSize: 3 },
    );
  }
}

/**
 * The texts are plain ASCII, so a character is a byte: with chunks of 3 bytes, "abcdefg" makes
 * three requests and "abcd" two.
 */
const textFile = (name: string, text: string) => new File([text], name, { type: 'text/plain' });

describe('Uploads', () => {
  let server: HttpTestingController;
  let ended: string[];

  beforeEach(() => {
    vi.useFakeTimers();
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
    server = TestBed.inject(HttpTestingController);
    ended = [];
  });
  // `verify` comes last because it throws when a request was never claimed; the clock and the
  // globals are restored by then. It also catches requests that a test didn't expect, such as one
  // for a file that should have stayed waiting.
  afterEach(() => {
    vi.useRealTimers();
    vi.unstubAllGlobals();
    server.verify();
  });

  // These hooks are plain assignments, so a test that needs its own version, or a further hook,
  // sets it on the returned queue before it sends files.
  const makeQueue = (options: Partial<FileUploaderOptions> = {}) => {
    const queue = new FileUploader({ uploaderService: TestBed.inject(Papers), ...options });
    queue.onSuccessItem = ({ file }) => ended.push(`${file.name} sent`);
    queue.onErrorItem = ({ file }) => ended.push(`${file.name} failed`);
    queue.onCancelItem = ({ file }) => ended.push(`${file.name} cancelled`);
    queue.onCompleteItem = ({ file }) => ended.push(`${file.name} complete`);
    queue.onCompleteAll = () => ended.push('all complete');
    return queue;
  };
  const sendAll = (queue: FileUploader, ...files: File[]) => {
    queue.addToQueue(files);
    queue.uploadAll();
    return queue.queue;
  };
  // Throws unless exactly one unclaimed request is open, so each use also checks that the queue
  // doesn't send two files at once. A claimed request no longer counts, even while it is
  // unanswered.
  const next = () => server.expectOne(() => true);
  // The default is evaluated at the call, so `accept()` claims the open request itself. The
  // service finds the id under `data`, because the body has none at its top level.
  const accept = (request = next(), id = '5') => request.flush({ data: { type: 'Paper', id } });
  /** Answers a request with this status, or not at all, and waits until the next try is due. */
  const fail = (status = 0, request = next()) => {
    if (status) request.flush(null, { status, statusText: 'No' });
    else request.error(new ProgressEvent('error'));
    // 30 seconds cover the longest pause between tries, yet stay below the 60 seconds after which
    // the new request would itself count as lost.
    vi.advanceTimersByTime(30_000);
  };
  // With `loaded` equal to `total`, the service takes the request as completely sent and changes
  // how a cancel or a removal is treated.
  const sendBytes = (request: TestRequest, loaded: number, total: number) =>
    request.event({ type: HttpEventType.UploadProgress, loaded, total });
  // Turns a request into plain values that can be compared, with a file written as "name:
  // content". It is asynchronous because a blob's text can only be read through a promise.
  const fieldsOf = async ({ request }: TestRequest) => {
    const fields = [...(request.body as FormData)].map(async ([name, value]) => [
      name,
      typeof value === 'string' ? value : `${value.name}: ${await value.text()}`,
    ]);
    return [request.method, request.url, Object.fromEntries(await Promise.all(fields))];
  };

  it('sends a file chunk by chunk to the record that the first chunk made', async () => {
    sendAll(
      makeQueue({ additionalParameter: { is_secure: true, title: '{{file_name}}' } }),
      textFile('a.b.txt', 'abcdefg'),
    );
    const seen = [];
    for (let request of Array(3)) {
      request = next();
      seen.push(await fieldsOf(request));
      accept(request);
    }
    const common = {
      is_secure: 'true',
      title: 'a.b.txt',
      total_chunks: '3',
      bytes: '7',
      content_type: 'text/plain',
      extension: 'txt',
    };
    // Only the first request creates a record; the others go to id 5 from its answer. The service
    // counts chunks from 0 but sends the number from 1.
    expect(seen).toEqual([
      ['POST', '/papers/', { ...common, file: 'a.b.txt: abc', current_chunk: '1' }],
      ['PUT', '/papers/5/', { ...common, file: 'a.b.txt: def', current_chunk: '2' }],
      ['PUT', '/papers/5/', { ...common, file: 'a.b.txt: g', current_chunk: '3' }],
    ]);
    expect(ended).toEqual(['a.b.txt sent', 'a.b.txt complete', 'all complete']);
  });

  // An empty file still takes one request, although its total is 0 chunks. With chunks off, the
  // two chunk fields are left out altogether. A name without a dot serves as its own extension.
  it.each([
    {
      chunkSize: 3,
      text: '',
      fields: { total_chunks: '0', current_chunk: '1', bytes: '0' },
      when: 'it is empty',
    },
    { chunkSize: 0, text: 'abcdefg', fields: { bytes: '7' }, when: 'chunks are off' },
  ])('sends a file in one request when $when', async ({ chunkSize, text, fields }) => {
    TestBed.inject(Papers).options.chunkSize = chunkSize;
    sendAll(makeQueue(), textFile('readme', text));
    const request = next();
    const rest = { file: `readme: ${text}`, content_type: 'text/plain', extension: 'readme' };
    expect(await fieldsOf(request)).toEqual(['POST', '/papers/', { ...rest, ...fields }]);
    accept(request);
    expect(ended).toContain('readme sent');
  });

  it('waits for the steps of a subclass, and signs each request with the token that they have brought', () => {
    const papers = TestBed.inject(Papers);
    const step = new Subject<void>();
    papers.options.tokenPattern = 'Token #token#';
    vi.spyOn(papers, 'onBeforeUpload').mockReturnValue(step);
    // Each call makes the token one letter longer, so the headers show that the hook runs anew for
    // each request and that the token is read after it: "x" for the upload, "xx" for the deletion.
    vi.spyOn(papers, 'onBeforeGetDefaultHeaders').mockImplementation(() => of((papers.options.token += 'x')));
    const [item] = sendAll(makeQueue(), textFile('a', 'a'));
    server.expectNone(() => true);
    step.next();
    const sent = next();
    accept(sent);
    papers.deleteEntry(item!, true).subscribe();
    const tokens = [sent, next()].map(({ request }) => request.headers.get('Authorization'));
    expect(tokens).toEqual(['Token x', 'Token xx']);
  });

  it('sends an unanswered chunk again, twelve times at most, and then goes on with the next file', () => {
    const [first] = sendAll(makeQueue(), textFile('a', 'abcd'), textFile('b', 'b'));
    // Eleven losses and an answer use up the twelve tries of the first chunk. The second chunk
    // then gets twelve of its own, which shows that the count starts again with each chunk.
    for (let time = 0; time < 11; time++) fail();
    accept();
    for (let time = 0; time < 12; time++) {
      const request = next();
      expect([request.request.method, request.request.body.get('current_chunk')]).toEqual(['PUT', '2']);
      fail(0, request);
    }
    expect(ended).toEqual(['a failed', 'a complete']);
    accept();
    expect(ended.slice(2)).toEqual(['b sent', 'b complete', 'all complete']);

    // Starting the failed file by hand resumes at its second chunk but doesn't renew the tries: a
    // single further loss fails it again.
    first!.upload();
    fail();
    expect([first!.isError, ended.at(-3)]).toEqual([true, 'a failed']);
    first!.upload();
    expect(next().request.body.get('current_chunk')).toBe('2');
  });

  it('gives a file up once the server has answered a chunk three times in a row with an error of its own', () => {
    sendAll(makeQueue(), textFile('a', 'abcdefg'));
    // Five failures of mixed kinds don't end the file. The accepted chunk then clears the count,
    // so two errors on the second chunk and two on the third are not yet three in a row.
    for (const status of [500, 502, 0, 503, 504]) fail(status);
    accept();
    for (const status of [500, 500]) fail(status);
    accept();
    for (const status of [500, 500]) fail(status);
    expect(ended).toEqual([]);
    fail(500);
    expect(ended).toEqual(['a failed', 'a complete', 'all complete']);
  });

  it('waits longer before each new try', () => {
    sendAll(makeQueue(), textFile('a', 'a'));
    // The pause doubles from one second and stops growing at 30. Checking a millisecond before and
    // after its end pins down its exact length.
    for (const pause of [1000, 2000, 4000, 8000, 16_000, 30_000, 30_000]) {
      next().error(new ProgressEvent('error'));
      vi.advanceTimersByTime(pause - 1);
      server.expectNone(() => true);
      vi.advanceTimersByTime(1);
    }
    next().error(new ProgressEvent('error'));
    // The event ends the running pause early: the next request is there without the clock having
    // moved.
    window.dispatchEvent(new Event('online'));
    accept();
    expect(ended).toContain('a sent');
  });

  it('sends a chunk again that neither moves nor is answered for a minute', () => {
    sendAll(makeQueue(), textFile('a', 'a'));
    const silent = next();
    // Each progress event restarts the limit of 60 seconds, so three waits of 59 seconds pass
    // although they add up to 177.
    for (const loaded of [1, 2, 3]) {
      vi.advanceTimersByTime(59_000);
      sendBytes(silent, loaded, 3);
    }
    expect(silent.cancelled).toBe(false);
    // 60 seconds for the timeout and one for the first pause, so the repeated request is open
    // exactly now.
    vi.advanceTimersByTime(61_000);
    expect(silent.cancelled).toBe(true);
    accept();
    expect(ended).toContain('a sent');
  });

  it('waits for the connection instead of using up its tries', () => {
    const online = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
    sendAll(makeQueue(), textFile('a', 'a'));
    server.expectNone(() => true);
    online.mockRestore();
    // The event is what starts the request: the service reads `navigator.onLine` once and then
    // waits for this event, so a restored property alone would change nothing.
    window.dispatchEvent(new Event('online'));
    accept();
    expect(ended).toContain('a sent');
  });

  it('goes on with the next file after a cancel, and sends one file at a time after a late removal', () => {
    const [first, second, third] = sendAll(
      makeQueue(),
      textFile('a', 'a'),
      textFile('b', 'b'),
      textFile('c', 'c'),
    );
    const cancelled = next();
    first!.removeOnline();
    expect(cancelled.cancelled).toBe(true);
    // By now the delayed removal of the first file has taken place. It must not start the third
    // file while the second is still being sent.
    vi.advanceTimersByTime(600);
    expect([first!.isCancel, second!.isUploading, third!.isUploading]).toEqual([true, true, false]);
    accept();
    accept();
    expect(ended).toEqual([
      'a cancelled',
      'a complete',
      'b sent',
      'b complete',
      'c sent',
      'c complete',
      'all complete',
    ]);
  });

  it.each(['cancelAll', 'clearQueue'] as const)('%s starts none of the files that wait', (stop) => {
    const queue = makeQueue();
    sendAll(queue, textFile('a', 'a'), textFile('b', 'b'));
    const request = next();
    queue[stop]();
    expect([request.cancelled, queue.isUploading, queue.progress]).toEqual([true, false, 0]);
    expect(ended).toEqual(['a cancelled']);
  });

  it('goes on with the next file when a hook cannot prepare one', () => {
    const report = vi.fn();
    vi.stubGlobal('reportError', report);
    const queue = makeQueue();
    // The error reaches `reportError`, not the caller of `uploadAll`. Unlike after a refused
    // request, "complete" is logged before "failed" here.
    queue.onBeforeUploadItem = ({ file }) => {
      if (file.name === 'a') throw new Error('No parameters');
    };
    sendAll(queue, textFile('a', 'a'), textFile('b', 'b'));
    accept();
    expect(report).toHaveBeenCalledWith(new Error('No parameters'));
    expect(ended).toEqual(['a complete', 'a failed', 'b sent', 'b complete', 'all complete']);
  });

  it.each([
    { hook: 'onBeforeUploadItem', stop: 'cancel' },
    { hook: 'onBeforeUploadItem', stop: 'remove' },
    { hook: 'onBuildItemForm', stop: 'cancel' },
    { hook: 'onStart', stop: 'remove' },
  ] as const)('sends no file that $hook asks to $stop', ({ hook, stop }) => {
    const queue = makeQueue();
    queue[hook] = (...given: unknown[]) => {
      // The hooks take the item at different positions, after the event in `onStart` for example,
      // so it is looked up by its class.
      const item = given.find((one) => one instanceof FileItem)!;
      if (item.file.name === 'a') item[stop]();
    };
    sendAll(queue, textFile('a', 'a'), textFile('b', 'b'));
    // With `onStart` the request has already been opened when the hook removes its file, so it is
    // matched too and has to be sorted out as cancelled.
    const requests = server.match(() => true).filter(({ cancelled }) => !cancelled);
    requests.forEach((request) => accept(request));
    expect(ended).toEqual(['a cancelled', 'b sent', 'b complete', 'all complete']);
  });

  it('goes on after the last whole chunk of a file that a hook cancels between two chunks', () => {
    const queue = makeQueue();
    // No request is running at this moment, but the item still counts as uploading, so the cancel
    // takes effect. It keeps the id and the position, hence the PUT with chunk 2 afterwards.
    queue.onCompleteChunk = (item) => item.cancel();
    const [item] = sendAll(queue, textFile('a', 'abcdef'));
    accept();
    expect(ended).toEqual(['a cancelled']);
    item!.upload();
    const { method, body } = next().request;
    expect([method, (body as FormData).get('current_chunk')]).toEqual(['PUT', '2']);
  });

  it('deletes the record of a removed file, also of one that took a single chunk', () => {
    const queue = makeQueue();
    const [item] = sendAll(queue, textFile('a', 'a'));
    accept();
    // After the 500 the file stays in the queue and can be removed again. A 404 means that the
    // record is already gone, which counts as deleted.
    for (const status of [500, 404]) {
      item!.removeOnline();
      vi.advanceTimersByTime(600);
      server.expectOne({ method: 'DELETE', url: '/papers/5/' }).flush({}, { status, statusText: 'x' });
      expect(queue.queue).toHaveLength(status === 404 ? 0 : 1);
    }
  });

  it.each([
    { what: 'refused', end: (item: FileItem, request: TestRequest) => fail(500, request) },
    { what: 'cancelled', end: (item: FileItem) => item.cancel() },
  ])('lets a file go again that was $what while its record had no id', ({ end }) => {
    const queue = makeQueue();
    const [item] = sendAll(queue, textFile('a', 'a'));
    // Leaves one try, so that the 500 below ends the upload instead of leading to another request.
    item!.chunkRetries = 11;
    const request = next();
    // The whole file has left but no id has come back, so a record may exist that can't be named
    // yet. Until the request ends, the item can't be removed.
    sendBytes(request, 9, 9);
    item!.removeOnline();
    expect([item!.canRemove, item!.isRemoving]).toEqual([false, false]);
    end(item!, request);
    item!.removeOnline();
    vi.advanceTimersByTime(600);
    expect(queue.queue).toEqual([]);
  });

  it.each([
    { when: 'its only chunk', text: 'a', arrived: 0 },
    { when: 'its first chunk', text: 'abcdef', arrived: 0 },
    { when: 'its last chunk', text: 'abcdef', arrived: 1 },
  ])('deletes what the server stores of a file cancelled after $when has left', ({ text, arrived }) => {
    const queue = makeQueue();
    queue.onDiscardItem = ({ file }) => ended.push(`${file.name} discarded`);
    const [item] = sendAll(queue, textFile('a', text), textFile('b', 'b'));
    for (let chunk = 0; chunk < arrived; chunk++) accept();
    const late = next();
    sendBytes(late, 9, 9);
    item!.cancel();
    // The other file gets id 6, so that the deletion of record 5 below can only belong to the
    // cancelled one. Its late answer is still awaited, since the cancel left that request running.
    accept(next(), '6');
    accept(late);
    server.expectOne({ method: 'DELETE', url: '/papers/5/' }).flush(null);
    expect(ended).toEqual(['a cancelled', 'b sent', 'b complete', 'all complete', 'a discarded']);
    item!.upload();
    expect(next().request.method).toBe('POST');
  });

  // After a 413 the record still exists, so the same chunk is sent to it again. After a 404 there
  // is nothing to continue, and the file starts over with a new record.
  it.each([
    { status: 413, again: 'PUT', when: 'its size' },
    { status: 404, again: 'POST', when: 'its record, which somebody has deleted' },
  ])(
    'fails a file at once when the server refuses $when, and tries again with $again',
    ({ status, again }) => {
      const [item] = sendAll(makeQueue(), textFile('a', 'abcd'));
      accept();
      next().flush({}, { status, statusText: 'No' });
      expect(item!.isError).toBe(true);
      item!.upload();
      expect(next().request.method).toBe(again);
    },
  );

  it('counts progress over all chunks and all files', () => {
    const queue = makeQueue();
    const [, second] = sendAll(queue, textFile('a', 'a'), textFile('b', 'abcdef'));
    accept();
    accept();
    sendBytes(next(), 50, 100);
    // One chunk and half of another out of two make 75 percent. With the first file at 100, the
    // queue's mean is 87.5, rounded to 88.
    expect([second!.progress, queue.progress]).toEqual([75, 88]);
  });

  const photo = (size: number, type = 'image/png') => new File([new Uint8Array(size)], 'photo.png', { type });
  // A file is reported with one refusal, even if it breaks several rules: the wrong kind or
  // extension is named, not the size. Given names limit the check to those filters, so the last
  // file's size and type don't matter.
  it.each([
    { when: 'it is just small enough', files: [photo(9)], refusals: [] },
    { when: 'it is a byte too large', files: [photo(10)], refusals: ['fileSize'] },
    {
      when: 'it is too large and of a wrong kind',
      files: [photo(10, 'application/pdf')],
      refusals: ['fileType'],
    },
    {
      when: 'it is too large and has an extension that is not asked for',
      accept: '.jpg',
      files: [photo(10)],
      refusals: ['accept'],
    },
    { when: 'the queue is full', files: [photo(1), photo(2), photo(3)], refusals: ['queueLimit'] },
    {
      when: 'only some filters are asked',
      files: [photo(10, 'application/pdf')],
      names: 'queueLimit, own',
      refusals: ['own'],
    },
  ])('takes or refuses a file when $when', ({ files, accept, names, refusals }) => {
    // Refuses a file only in the case that passes `names`; elsewhere it lets each file through.
    const filters = [{ name: 'own', fn: () => !names }];
    const queue = makeQueue({ maxFileSize: 9, queueLimit: 2, allowedFileType: ['image'], accept, filters });
    const refused: string[] = [];
    queue.onWhenAddingFileFailed = (_file, { name }) => refused.push(name);
    queue.addToQueue(files, undefined, names);
    expect(refused).toEqual(refusals);
    expect(queue.queue).toHaveLength(files.length - refusals.length);
  });
});
