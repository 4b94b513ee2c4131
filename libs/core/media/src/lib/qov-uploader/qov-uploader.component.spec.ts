/*
 * Drives the upload button as a user would, through its file input, and plays the server with
 * `HttpTestingController`. `make` builds the component with its inputs and returns the helpers:
 * `choose` fakes a selection, and `text` reads what the page shows. The request is there as soon
 * as `choose` returns, so a test takes it at once, answers it in steps with `event` and `flush`,
 * and then awaits `text`. The table at the end covers `formatBytes`, which writes the limit in the
 * message about files that are too large.
 */
import { HttpEventType, provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import type { FileClass } from '@qov/core/chunk-file-upload';
import { MediaService } from '../core-media.service';
import { formatBytes } from './format-bytes';
import { QovUploaderComponent } from './qov-uploader.component';

const MIB = 1024 * 1024;

describe('QovUploaderComponent', () => {
  const make = async (
    inputs: {
      queueLimit?: number;
      maxFileSize?: number;
      accept?: string;
      allowedFileType?: FileClass[];
      multiple?: boolean;
    } = {},
  ) => {
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
    const fixture = TestBed.createComponent(QovUploaderComponent);
    const all = { service: TestBed.inject(MediaService), label: 'Enviar RG', ...inputs };
    // Set before the first change detection, because `ngOnInit` reads `queueLimit`, `maxFileSize`
    // and `allowedFileType` once to build the uploader.
    for (const [name, value] of Object.entries(all)) fixture.componentRef.setInput(name, value);
    await fixture.whenStable();
    const element: HTMLElement = fixture.nativeElement;
    const text = async (selector: string) => {
      // Signals reach the page only with the next change detection, so reading earlier would give
      // the old text.
      await fixture.whenStable();
      return element.querySelector(selector)?.textContent.trim();
    };
    const choose = (size: number, ...names: string[]) => {
      const files = (names.length ? names : ['rg.png']).map((name) => new File([], name));
      // `size` is read-only on `File`. An own property hides it, so a file of 20 MiB needs no
      // content.
      for (const file of files) Object.defineProperty(file, 'size', { value: size });
      const input = element.querySelector('input')!;
      // Without `configurable`, a second `choose` in the same test would throw when it defines
      // `files` again.
      Object.defineProperty(input, 'files', { value: files, configurable: true });
      input.dispatchEvent(new Event('change'));
    };
    return { fixture, text, choose, server: TestBed.inject(HttpTestingController) };
  };

  // The first case is one byte above the default limit. An `allowedFileType` list is joined with
  // bare commas, while `accept` appears just as it was given.
  it.each([
    {
      inputs: {},
      size: 20 * MIB + 1,
      message: 'Esse arquivo é muito grande, por favor envie arquivos com no máximo 20 MB.',
    },
    {
      inputs: { maxFileSize: 1.5 * MIB },
      size: 2 * MIB,
      message: 'Esse arquivo é muito grande, por favor envie arquivos com no máximo 1.5 MB.',
    },
    {
      inputs: { allowedFileType: ['pdf', 'doc'] as FileClass[] },
      size: 1,
      message: 'Esse tipo de arquivo não é permitido, apenas arquivos do tipo: pdf,doc.',
    },
    {
      inputs: { accept: '.jpg, .jpeg' },
      size: 1,
      message: 'Esse tipo de arquivo não é permitido, apenas arquivos do tipo: .jpg, .jpeg.',
    },
  ])('says "$message"', async ({ inputs, size, message }) => {
    const { text, choose } = await make(inputs);
    choose(size);
    expect(await text('[role=alert]')).toBe(message);
  });

  it('shows how far the upload is, and takes no more files than allowed', async () => {
    const { text, choose, server } = await make({ queueLimit: 1 });
    choose(1);
    const request = server.expectOne('/api/media/');
    request.event({ type: HttpEventType.UploadProgress, loaded: 1, total: 4 });
    expect(await text('button')).toBe('25%');
    request.flush({ data: { id: '1' } });
    expect(await text('button')).toBe('Enviar RG');
    // Nobody has removed the first file, so it still fills the only place in the queue.
    choose(1);
    expect(await text('[role=alert]')).toBe('Você já enviou o número máximo de arquivos permitidos: 1.');
  });

  it('sends several files in one go, and names those that are too many', async () => {
    const { fixture, text, choose, server } = await make({ queueLimit: 2, multiple: true });
    // As a parent component does that keeps the files itself.
    fixture.componentInstance.onLoadEndedEvent.subscribe(({ item }) => item.remove());
    // The first two files fill the queue. The message names the others because `multiple` is set.
    choose(1, 'a.png', 'b.png', 'c.png', 'd.png');
    // Half of the first of two files is 25%. That file then leaves the queue and counts as
    // arrived, so half of the second gives (100 + 50) / 2 = 75%.
    for (const percent of ['25%', '75%']) {
      const request = server.expectOne('/api/media/');
      request.event({ type: HttpEventType.UploadProgress, loaded: 2, total: 4 });
      expect(await text('button')).toBe(percent);
      request.flush({ data: { id: percent } });
      expect(await text('[role=alert]')).toBe(
        'Você já enviou o número máximo de arquivos permitidos: 2. Não enviamos: c.png, d.png.',
      );
    }
    expect(await text('button')).toBe('Enviar RG');
  });

  it('is ready for another try after a failed upload', async () => {
    const { fixture, text, choose, server } = await make({ queueLimit: 1 });
    const statuses: unknown[] = [];
    fixture.componentInstance.onErrorEvent.subscribe(({ status }) => statuses.push(status));
    choose(1);
    const request = server.expectOne('/api/media/');
    // Brings the button to 100%, so that the failure has a progress to clear.
    request.event({ type: HttpEventType.UploadProgress, loaded: 4, total: 4 });
    request.flush(null, { status: 413, statusText: 'Too large' });
    expect(statuses).toEqual([413]);
    expect(await text('button')).toBe('Enviar RG');
    choose(1);
    // `expectOne` throws if there is no request. One is sent because the failed file was removed
    // and no longer counts towards the limit of 1.
    server.expectOne('/api/media/');
  });

  it('gives an upload up with the page that asked for it', async () => {
    const { fixture, choose, server } = await make();
    choose(1);
    fixture.destroy();
    expect(server.expectOne('/api/media/').cancelled).toBe(true);
  });

  it('leaves no half of a file with the server when its page goes', async () => {
    const { fixture, choose, server } = await make();
    // Too large for one request: the first answer gives the record's id, and the rest follows as a
    // PATCH to it.
    choose(4 * MIB);
    server.expectOne('/api/media/').flush({ data: { id: 'a7' } });
    fixture.destroy();
    // The PATCH and the DELETE go to the same address, so a match by address alone would find two
    // requests and throw.
    expect(server.expectOne({ method: 'PATCH', url: '/api/media/a7/' }).cancelled).toBe(true);
    server.expectOne({ method: 'DELETE', url: '/api/media/a7/' });
  });
});

// 1023 stays in bytes because log2(1023) / 10 is just below 1. Negative decimals count as 0, which
// rounds 1.5 to 2.
it.each([
  [0, 2, '0 Bytes'],
  [1023, 2, '1023 Bytes'],
  [1024, 2, '1 KB'],
  [1.256 * MIB, 1, '1.3 MB'],
  [1.5 * MIB, -1, '2 MB'],
])('writes %d bytes with %d decimals as %s', (bytes, decimals, text) =>
  expect(formatBytes(bytes, decimals)).toBe(text),
);
