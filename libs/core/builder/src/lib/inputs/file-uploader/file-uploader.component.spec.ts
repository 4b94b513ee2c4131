/*
 * Runs the uploader inside a small host form against a mocked server. Files are chosen through the
 * file input, the test answers the requests by hand, and the results are read from the group's
 * value, its validity, the rendered text and the uploads object of the group. That object belongs
 * to the group and not to the component, which is why files and failures can outlast a hidden
 * field. Requests stay open until a test answers them, so the state in between can be checked too.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup } from '@angular/forms';
import { uploadsOf } from '../../form-uploads';
import { BuilderFormFileUploaderComponent } from './file-uploader.component';

@Component({
  imports: [BuilderFormFileUploaderComponent],
  template: `
    @if (isShown()) {
      <qov-form-file-uploader [config]="config" [group]="group" />
    }
  `,
})
class Form {
  readonly isShown = signal(true);
  readonly config = { type: 'fileUploader', name: 'photos', options: { queueLimit: 2 } } as const;
  readonly group = new FormGroup({ photos: new FormControl<string | null>(null) });
}

/**
 * The expected link, with name and address escaped: for id 1, `&` turns into `&amp;` and the name
 * `<b>1.png` into `&lt;b&gt;1.png`.
 */
const linkTo = (id: string) => `<a href="https://cdn/${id}?a=1&amp;b=2">&lt;b&gt;${id}.png</a><br>`;

describe('BuilderFormFileUploaderComponent', () => {
  async function open() {
    // Not available in jsdom.
    vi.spyOn(URL, 'createObjectURL').mockReturnValue('blob:1');
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
    const fixture = TestBed.createComponent(Form);
    const server = TestBed.inject(HttpTestingController);
    const element: HTMLElement = fixture.nativeElement;
    const { group, isShown } = fixture.componentInstance;
    const settle = () => fixture.whenStable();
    // Waits first, so that the input is rendered. `files` can't be filled by a script with a plain
    // array, hence the property on the element, configurable because a test chooses more than
    // once.
    const choose = async () => {
      await settle();
      const input = element.querySelector('input')!;
      Object.defineProperty(input, 'files', { value: [new File(['1'], 'a.png')], configurable: true });
      input.dispatchEvent(new Event('change'));
    };
    // Answers the upload that is still alive. Hiding the field leaves a cancelled request in the
    // list, and flushing that one would throw.
    const store = async (id: string) => {
      const file_url = `https://cdn/${id}?a=1&b=2`;
      server
        .match('/api/media/')
        .find(({ cancelled }) => !cancelled)!
        .flush({ data: { id, type: 'Media', attributes: { file: `<b>${id}.png`, file_url } } });
      await settle();
    };
    const buttons = () => [...element.querySelectorAll<HTMLElement>('li button')];
    const text = () => element.textContent;
    await settle();
    return {
      uploads: uploadsOf(group),
      value: () => group.value.photos,
      isValid: () => group.valid,
      ...{ server, isShown, settle, choose, store, buttons, text },
    };
  }

  it('links to each file, and takes the link of a removed one back once the server has deleted it', async () => {
    const { uploads, value, server, settle, choose, store, buttons, text } = await open();
    await choose();
    expect(uploads.busy()).toBe(true);
    await store('1');
    expect(uploads.busy()).toBe(false);
    await choose();
    await store('2');
    expect(value()).toBe(linkTo('1') + linkTo('2'));
    // Two stored files already fill the limit of 2, so the third is refused with a message.
    await choose();
    await settle();
    expect(text()).toContain('máximo de arquivos permitidos: 2');

    buttons()[0]!.click();
    expect(uploads.busy()).toBe(true);
    server.expectOne({ method: 'DELETE', url: '/api/media/1' }).flush(null, { status: 500, statusText: '' });
    await settle();
    // After a 500 the file may still exist on the server, so its link stays in the value.
    expect([uploads.busy(), value()]).toEqual([false, linkTo('1') + linkTo('2')]);
    expect(text()).toContain('Não foi possível remover a foto.');
    buttons()[0]!.click();
    // A 404 means that the file is already gone, so this counts as a successful removal.
    server.expectOne({ method: 'DELETE', url: '/api/media/1' }).flush({}, { status: 404, statusText: '' });
    await settle();
    expect([uploads.busy(), value(), buttons().length]).toEqual([false, linkTo('2'), 1]);
    expect(text()).not.toContain('Não foi possível');
    // The removal has freed a place under the limit, and the new link goes to the end.
    await choose();
    await store('3');
    expect(value()).toBe(linkTo('2') + linkTo('3'));
  });

  it('keeps the files while a rule hides the field, and sends anew what was on its way', async () => {
    const { uploads, isShown, settle, choose, store, buttons, text } = await open();
    await choose();
    await store('1');
    await choose();
    isShown.set(false);
    await settle();
    // The unfinished upload left with the component, so it must not keep the form busy.
    expect(uploads.busy()).toBe(false);
    isShown.set(true);
    await settle();
    // One button belongs to the stored file, the other to the upload that has started again.
    expect([buttons().length, uploads.busy()]).toEqual([2, true]);
    await store('2');
    await choose();
    await settle();
    expect(text()).toContain('máximo de arquivos permitidos: 2');
  });

  it('makes the form invalid for a file that could not be sent, but not while a rule hides the field', async () => {
    const { isValid, server, isShown, settle, choose, store, text } = await open();
    await choose();
    const errors = [{ detail: 'Arquivo vazio.' }];
    server.expectOne('/api/media/').flush({ errors }, { status: 400, statusText: '' });
    await settle();
    expect([isValid(), text()]).toEqual([false, expect.stringContaining('Arquivo vazio.')]);
    isShown.set(false);
    await settle();
    // Destroying the component cleans up its effect, which takes the validator off the control. A
    // hidden field could not be corrected by the user.
    expect(isValid()).toBe(true);
    isShown.set(true);
    await settle();
    // The failure itself was kept with the group, so the new component makes the control invalid
    // again.
    expect(isValid()).toBe(false);

    await choose();
    await store('1');
    expect([isValid(), text()]).toEqual([true, expect.not.stringContaining('Arquivo vazio.')]);
  });

  it('takes a file out of the form also when its user has been signed out and may not delete it', async () => {
    const { value, server, settle, choose, store, buttons } = await open();
    await choose();
    await store('1');
    buttons()[0]!.click();
    // Unlike the 500 above, a 401 lets the link go, or the user could never get the file out of
    // the form.
    server.expectOne({ method: 'DELETE', url: '/api/media/1' }).flush(null, { status: 401, statusText: '' });
    await settle();
    expect([value(), buttons().length]).toEqual(['', 0]);
  });

  it('never deletes a file that was sent', async () => {
    const { uploads, value, server, settle, choose, store, buttons } = await open();
    await choose();
    await store('1');
    // From here on the files count as sent: removing one empties the value without a DELETE
    // request.
    uploads.keep();
    await settle();
    buttons()[0]!.click();
    await settle();
    expect([value(), buttons().length]).toEqual(['', 0]);
    await choose();
    await store('2');
    uploads.clear(true);
    await settle();
    expect(buttons()).toHaveLength(0);
    // Fails if a request is still unanswered, so a DELETE from the removal or from `clear` would
    // show up here.
    server.verify();
  });
});
