import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup, Validators, type ValidationErrors } from '@angular/forms';
import { ErrorResponse } from '@qov/core/data';
import { firstValueFrom, throwError, type Observable } from 'rxjs';
import { BrevaneDataStore } from '../data-store/brevane-data-store';
import { ValidatorToolsService } from './validator-tools.service';

let server: HttpTestingController;
let tools: ValidatorToolsService;

beforeEach(() => {
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideHttpClientTesting(), BrevaneDataStore],
  });
  server = TestBed.inject(HttpTestingController);
  tools = TestBed.inject(ValidatorToolsService);
});

it.each([
  { email: 'ana.silva+loja@example.com.br', valid: true },
  { email: '"ana silva"@example.com', valid: true },
  { email: 'ana@[999.1.1.1]', valid: true },
  { email: 'ana@example', valid: false },
  { email: 'ana@example.c', valid: false },
  { email: 'ana@example.c0m', valid: false },
  { email: 'ana..silva@example.com', valid: false },
  { email: ' ana@example.com', valid: false },
])('takes "$email" for an address: $valid', ({ email, valid }) => {
  expect(tools.validateEmail(email)).toBe(valid);
});

it.each([
  { value: '', errors: { invalidName: true } },
  { value: ' Ana ', errors: { invalidName: true } },
  { value: 'Ana Silva', errors: null },
])('asks for a full name, given "$value"', ({ value, errors }) => {
  expect(tools.fullNameValidator()(new FormControl(value))).toEqual(errors);
});

describe('the question whether an account exists', () => {
  const onFailure = vi.fn();
  const ask = (value: string) =>
    firstValueFrom(
      tools.uniqueEmailUsername(onFailure)(new FormControl(value)) as Observable<ValidationErrors | null>,
    );
  const taken = { uniqueEmailUsername: true };

  it.each([
    { typed: ' ana@example.com ', sent: { email: 'ana@example.com' } },
    { typed: '529.982.247-25', sent: { username: '52998224725' } },
    { typed: '529.982.247-2', sent: { username: '5299822472' } },
  ])('sends $sent as a public request', async ({ typed, sent }) => {
    const answer = ask(typed);
    const question = server.expectOne('api/user/username_email_check');
    expect(question.request.method).toBe('POST');
    expect(question.request.headers.get('Authorization')).toBe('none');
    expect(question.request.body.data).toMatchObject({ type: 'User' });
    expect(question.request.body.data.attributes).toEqual(sent);
    question.flush({ data: { type: 'User', id: '5' } });
    expect(await answer).toEqual(taken);
  });

  it.each(['529.982.247-', 'ana@example', 'sem nenhum número'])('is not asked for "%s"', async (typed) => {
    expect(await ask(typed)).toBeNull();
    server.verify();
  });

  it.each([
    { failure: new TypeError(), verdict: taken, when: 'a success is no record' },
    { failure: new ErrorResponse(404), verdict: null, when: 'the server knows of no account' },
    { failure: new ErrorResponse(0), verdict: null, isOpen: true, when: 'there is no connection' },
    { failure: new ErrorResponse(502), verdict: null, isOpen: true, when: 'a proxy answers' },
    { failure: new ErrorResponse(200), verdict: null, isOpen: true, when: 'a proxy answers with success' },
  ])('is answered with $verdict when $when', async ({ failure, verdict, isOpen = false }) => {
    onFailure.mockClear();
    vi.spyOn(TestBed.inject(BrevaneDataStore), 'saveRecord').mockReturnValue(throwError(() => failure));
    expect(await ask('ana@example.com')).toEqual(verdict);
    expect(onFailure.mock.calls).toEqual(isOpen ? [['ana@example.com']] : []);
  });
});

it('marks the second password while it differs, and leaves its other errors alone', () => {
  const confirmation = new FormControl('', Validators.minLength(3));
  const form = new FormGroup(
    { password: new FormControl('abc'), confirmation },
    tools.mustMatchValidator('password', 'confirmation'),
  );
  for (const { typed, errors } of [
    { typed: 'ab', errors: { minlength: expect.anything() } },
    { typed: 'abd', errors: { invalidMatch: true } },
    { typed: 'abc', errors: null },
  ]) {
    confirmation.setValue(typed);
    expect(confirmation.errors).toEqual(errors);
    expect(form.valid).toBe(!errors);
  }
  form.controls.password.setValue('abcd');
  expect(confirmation.errors).toEqual({ invalidMatch: true });
});
