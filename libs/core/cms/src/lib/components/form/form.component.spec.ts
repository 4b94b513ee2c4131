/*
 * Renders the form component against a fake HTTP server and works it like a customer, through
 * labels, input events, submits and clicks. The `open` helper answers the request for the form and
 * returns functions that write, submit, answer and leave; a sent form stays pending until the test
 * answers it. Tests that call `open` twice share one injector, so the second form meets the drafts
 * and pending sendings of the first. What matters after each step is the text on the page, the
 * focused element, the values in the group and the requests that went out.
 */
import { provideHttpClient } from '@angular/common/http';
import {
  HttpTestingController,
  provideHttpClientTesting,
  type TestRequest,
} from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { AuthToken, AuthUserService, TokenStorage } from '@qov/core/services';
import { CoreCmsFormComponent } from './form.component';

const name = { slug: 'name', label: 'Nome', required: true };
const send = { slug: 'send', label: 'Enviar', field_type: 'button' };

describe('CoreCmsFormComponent', () => {
  let server: HttpTestingController;
  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
    server = TestBed.inject(HttpTestingController);
    // Mutes what the component logs for a refused message and for a field that cannot be drawn.
    // The test of broken fields counts these calls.
    vi.spyOn(console, 'error').mockReturnValue();
  });

  async function open(fields: object[], form: object = {}) {
    const fixture = TestBed.createComponent(CoreCmsFormComponent);
    fixture.componentRef.setInput('id', '1');
    // The timeout lets pending promises finish first, so that change detection draws their
    // results.
    const settle = async () => {
      await new Promise((done) => setTimeout(done));
      fixture.detectChanges();
    };
    await settle();
    // The defaults come before `...field`, so a test can override them. The id is the position in
    // the list, which keeps two fields with the same slug apart as records.
    const included = fields.map((field, at) => ({
      type: 'FormField',
      id: String(at),
      attributes: { field_type: 'text', input_type: 'text', ...field },
      relationships: { form: { data: { type: 'Form', id: '1' } } },
    }));
    const links = { fields: { data: included.map(({ type, id }) => ({ type, id })) } };
    // Throws unless exactly one such request is waiting, so the `settle` before it has to start
    // the reading.
    server
      .expectOne(({ url }) => url.includes('cms/form/1?include=fields%2Cactions'))
      .flush({ data: { type: 'Form', id: '1', attributes: form, relationships: links }, included });
    await settle();
    // Only an element within the document can take the focus, which many tests read from
    // `document.activeElement`.
    const page: HTMLElement = document.body.appendChild(fixture.nativeElement);
    const submit = async () => {
      // Dispatched on the form itself, the event arrives even where the button is disabled, so the
      // guard in `onSubmit` has to stop a second sending.
      page.querySelector('form')!.dispatchEvent(new SubmitEvent('submit', { cancelable: true }));
      await settle();
    };
    const write = async (label: string, text: string) => {
      const labels = [...page.querySelectorAll<HTMLLabelElement>('label[for]')];
      // The whole text has to match: "Pedido" does not find "Pedido?".
      const box = labels.find(({ textContent }) => textContent === label)!.control as HTMLInputElement;
      box.value = text;
      box.dispatchEvent(new Event('input'));
      await settle();
    };
    // `match` also takes the requests off the waiting list, so a second call returns only what was
    // sent since the first.
    const sent = () => server.match(({ method }) => method === 'POST');
    const answer = async (one: TestRequest, status: number, errors: object[] = []) => {
      // Here 201 merely selects the success body, which `flush` sends with its default status. Any
      // other number becomes the status of an error response.
      if (status === 201) one.flush({ data: { type: 'FormSubmitted', id: '9' } });
      else one.flush({ errors }, { status, statusText: 'No' });
      await settle();
    };
    const leave = () => fixture.destroy();
    // `group` is the form group at this moment, and undefined if the form is still waiting for an
    // earlier sending. Such tests use `form`, the signal, and read it later.
    const group = fixture.componentInstance.formGroup;
    return { page, submit, write, sent, answer, leave, form: group, group: group()! };
  }

  const dataOf = ({ request }: TestRequest) =>
    (request.body as { data: { attributes: unknown } }).data.attributes;

  it('sends an answer once, however often Enter is hit, and what rules and editors have put into it', async () => {
    const fields = [
      name,
      { slug: 'from', input_type: 'hidden', default_value: 'app', label: 'From' },
      { slug: 'code', label: 'Code', data: { conditional_value: { slugfy: [{ var: 'name' }] } } },
      { slug: 'day', label: 'Dia', field_type: 'datepicker' },
    ];
    const { page, submit, write, sent, answer } = await open(fields, { clear_complete: true });
    expect(page.textContent).not.toContain('From');
    // The second round shows that clearing the form brings the hidden "app" back, and that the
    // rule works out "rui" anew after "ana".
    for (const who of ['Ana', 'Rui']) {
      await write('Nome', who);
      await write('Dia', '2027-01-05');
      // Both events are dispatched before any answer. The first sets `formSubmiting` before it
      // waits for the server, so the second returns early.
      await Promise.all([submit(), submit()]);
      const [one, ...others] = sent();
      expect(others).toEqual([]);
      const data = { name: who, from: 'app', code: who.toLowerCase(), day: '2027-01-05' };
      expect(dataOf(one!)).toEqual({ data });
      await answer(one!, 201);
      expect(page.textContent).toContain('Mensagem enviada com sucesso!');
    }
  });

  it.each([
    { status: 201, outcome: 'Mensagem enviada com sucesso!', left: undefined },
    { status: 400, outcome: 'Dois', left: 'Dois' },
  ])('works as at first after an answer of $status', async ({ status, outcome, left }) => {
    const order = {
      ...name,
      slug: 'order',
      label: 'Pedido',
      data: { conditional: { '==': [{ var: 'name' }, 'Rui'] } },
    };
    const { page, submit, write, sent, answer } = await open([name, order, send]);
    await write('Nome', 'Ana');
    await submit();
    await answer(sent()[0]!, status, [{ detail: 'Dois' }]);
    const shown = () => page.querySelector('.outcome')?.textContent;
    expect(shown()).toBe(outcome);

    // Typing makes the group dirty, which hides a success message but not an error. "Rui" also
    // makes the rule show "Pedido", which is required and empty.
    await write('Nome', 'Rui');
    expect(shown()).toBe(left);
    // A disabled button ignores `click`, so this also proves that the answer has enabled it again.
    page.querySelector<HTMLButtonElement>('[type=submit]')!.click();
    await vi.waitFor(() =>
      expect(document.activeElement!.previousElementSibling?.textContent).toBe('Pedido'),
    );
  });

  it.each([
    { errors: [{ detail: 'Um' }, { detail: 'Dois' }, {}], form: {}, says: 'Dois' },
    { errors: [{}], form: { error_message: 'Ligue para nós.' }, says: 'Ligue para nós.' },
    { errors: [], form: {}, says: 'Ocorreu um erro ao enviar sua mensagem, por favor tente novamente!' },
  ])('says "$says" when the server refuses, and keeps what was written', async ({ errors, form, says }) => {
    const { page, submit, write, sent, answer, group } = await open([name, send], form);
    await write('Nome', 'Ana');
    await submit();
    // The last error that has a detail wins: "Um", "Dois" and an empty one give "Dois". Without
    // details the form's own `error_message` is next, then the default text.
    await answer(sent()[0]!, 400, errors);
    const box = page.querySelector('.outcome')!;
    expect([box.textContent, document.activeElement]).toEqual([says, box]);
    expect(group.value).toEqual({ name: 'Ana', send: null });
    await submit();
    expect(sent()).toHaveLength(1);
  });

  it('leads to the first wrong field, and asks nothing of hidden ones', async () => {
    const order = { ...name, slug: 'order', label: 'Pedido', data: { conditional: { var: 'isOrder' } } };
    const other = { ...name, slug: 'email', label: 'E-mail', input_type: 'email', required: false };
    // A second field with the slug "order": no rule hides it, and it is not required.
    const again = { ...order, label: 'Pedido?', required: false, data: null };
    const isOrder = {
      slug: 'isOrder',
      label: 'Sobre um pedido',
      field_type: 'switch',
      default_value: 'false',
    };
    const { page, submit, write, sent } = await open([isOrder, order, other, again]);
    await write('E-mail', 'ana');
    await submit();
    // Finds the label directly in front of the focused input. "Pedido" is required and empty too,
    // but hidden, so it must not get the focus.
    expect(page.querySelector('label[for]:has(+ input:focus)')?.textContent).toBe('E-mail');
    await write('E-mail', '');
    page.querySelector<HTMLElement>('[role=switch]')!.click();
    await submit();
    expect(document.activeElement!.previousElementSibling?.textContent).toBe('Pedido');
    expect(sent()).toEqual([]);
    page.querySelector<HTMLElement>('[role=switch]')!.click();
    await submit();
    expect(sent()).toHaveLength(1);
  });

  // The form is open at the first change of user, and closed at the others. An empty id is a visitor's.
  it.each([
    { writer: '', next: [''], finds: 'Ana' },
    { writer: '', next: ['5'], finds: 'Ana' },
    { writer: '', next: ['5', ''], finds: null },
    { writer: '', next: ['', '5', ''], finds: null },
    { writer: '5', next: ['5'], finds: 'Ana' },
    { writer: '5', next: [''], finds: null },
    { writer: '5', next: ['', '6'], finds: null },
  ])('shows what "$writer" left unsent to the last of $next: $finds', async ({ writer, next, finds }) => {
    const become = (user_id: string) => {
      // Only the middle part of the token has content. Its `exp`, in seconds, lies in the year
      // 2096.
      const token = `.${btoa(JSON.stringify({ user_id, exp: 4e9 }))}.`;
      if (user_id) TestBed.inject(TokenStorage).set(new AuthToken(token));
      else TestBed.inject(AuthUserService).forgetUser();
    };
    become(writer);
    const { write, leave } = await open([name]);
    await write('Nome', 'Ana');
    become(next[0]!);
    leave();
    next.slice(1).forEach(become);
    const second = await open([name]);
    // With writer "" and next "5", "", the visitor's text goes to user 5, who signs in while the
    // form is open. The sign-out then starts a new writer without an id, who finds null.
    expect(second.group.value).toEqual({ name: finds });
    second.leave();
    // In every row the text belongs to user 5 by now, or to a visitor who becomes user 5 here. It
    // must have survived whoever opened the form in between.
    become('5');
    expect((await open([name])).group.value).toEqual({ name: 'Ana' });
  });

  it.each([
    { what: 'a message', field: name, entries: 1 },
    { what: 'a password', field: { ...name, input_type: 'password' }, entries: 0 },
  ])('makes $entries entries on the phone for $what', async ({ field, entries }) => {
    // Entries left by other tests would be counted too.
    sessionStorage.clear();
    const { write } = await open([field, { slug: 'order', label: 'Pedido' }]);
    await write('Pedido', '48012');
    // Makes the open form store its answers. One password field keeps the whole form out of the
    // storage, even the text in "Pedido".
    document.dispatchEvent(new Event('visibilitychange'));
    expect(sessionStorage).toHaveLength(entries);
  });

  it.each([
    { status: 201, says: 'Mensagem enviada com sucesso!', holds: null },
    { status: 400, says: 'Dois', holds: 'Ana' },
  ])('tells a customer who left and came back too early "$says"', async ({ status, says, holds }) => {
    const { write, submit, sent, leave } = await open([name], { clear_complete: true });
    await write('Nome', 'Ana');
    await submit();
    leave();
    const { page, form } = await open([name]);
    // The second form does not open before the first one's sending has ended.
    expect(form()).toBeUndefined();
    // One body serves both rows. After 201 the old group is pristine, so nothing is filled in;
    // after 400 it is still dirty, and "Ana" returns with the error.
    sent()[0]!.flush(
      { data: { type: 'FormSubmitted', id: '9' }, errors: [{ detail: 'Dois' }] },
      { status, statusText: '' },
    );
    await vi.waitFor(() => expect(page.querySelector('.outcome')?.textContent).toBe(says));
    expect(form()!.value).toEqual({ name: holds });
  });

  it('finds what was written also where the page that was left goes only after the new one has come', async () => {
    const { write, leave } = await open([name]);
    await write('Nome', 'Ana');
    const { form } = await open([name]);
    // The new form waits up to a second for the old one to close. Destroying that stores the draft
    // first and then ends the wait.
    leave();
    await vi.waitFor(() => expect(form()?.value).toEqual({ name: 'Ana' }));
  });

  it('leaves the place of a field empty that cannot be drawn', async () => {
    const broken = ['formArray', 'formGroup', 'unheard-of'].map((type) => ({ slug: type, field_type: type }));
    const { page, submit, write, sent } = await open([...broken, name]);
    // The code of some inputs is loaded on demand.
    await vi.waitFor(() => expect(console.error).toHaveBeenCalledTimes(3), 5000);
    await write('Nome', 'Ana');
    await submit();
    expect(sent()).toHaveLength(1);
    // `:empty` disregards comment nodes, so the anchors that Angular leaves behind do not count as
    // content.
    expect(page.querySelectorAll('form > div:empty')).toHaveLength(3);
  });

  it.each([
    { status: 404, says: '' },
    { status: 500, says: 'Não foi possível carregar o formulário. Tentar de novo' },
  ])('says "$says" where the form answers $status', async ({ status, says }) => {
    const fixture = TestBed.createComponent(CoreCmsFormComponent);
    fixture.componentRef.setInput('id', '1');
    // `expectOne` throws until the request is there, and `waitFor` then tries again.
    await vi.waitFor(() => {
      fixture.detectChanges();
      server.expectOne(({ method }) => method === 'GET').flush({}, { status, statusText: 'No' });
    });
    await fixture.whenStable();
    expect(fixture.nativeElement.textContent.replace(/\s+/g, ' ').trim()).toBe(says);
  });
});
