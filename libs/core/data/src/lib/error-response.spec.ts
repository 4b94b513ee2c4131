/*
 * Pins down how `ErrorResponse` separates the API server's JSON answers from a proxy's page, which
 * decides whether a 404 means a missing record or leaves the outcome open. The tables also fix
 * which getters hold for a failure and how nested reasons become text.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { ErrorResponse, whyFailed } from './error-response';

const PAGE = '<h1>404 Not Found</h1>';

it.each([
  { body: { errors: [{ status: '404', detail: 'Sumiu' }] }, isNotFound: true },
  { body: { errors: [{ status: 404 }] }, isNotFound: true },
  { body: { detail: 'Sumiu' }, isNotFound: true },
  { body: {}, isNotFound: true },
  { body: { errors: [{ code: 404 }] }, status: 400, isNotFound: true },
  { body: { errors: [{ status: '400' }] }, status: 400, isNotFound: false },
  { body: PAGE, isNotFound: false },
  { body: null, isNotFound: false },
])('takes a 404 only from the server itself: $status $body', ({ body, status = 404, isNotFound }) => {
  const failure = ErrorResponse.of({ status, error: body });
  // For a 404 with the HTML page or null as body, `of` sets the status to 502, so doubt is
  // expected exactly where `isNotFound` fails. The row with status 400 and no 404 entry yields
  // neither.
  expect([failure.isNotFound, failure.leavesDoubt]).toEqual([isNotFound, !isNotFound && status === 404]);
});

it("takes a proxy's 403 for a failure on the way, not for a refusal such as that of a wrong password", () => {
  expect(ErrorResponse.of({ status: 403, error: PAGE }).leavesDoubt).toBe(true);
  expect(ErrorResponse.of({ status: 403, error: { detail: 'Sem permissão' } }).status).toBe(403);
});

// The body is an object here and the status stays 200; `leavesDoubt` holds because 200 is below
// 300.
it('is in doubt after a success that is no JSON, as from the sign-in page of a public network', () => {
  expect(ErrorResponse.of({ status: 200, error: { error: new SyntaxError(), text: PAGE } }).leavesDoubt).toBe(
    true,
  );
});

const QUESTIONS = [
  'hasNoAnswer',
  'leavesDoubt',
  'isRefused',
  'isSignedOut',
  'isForbidden',
  'isNotFound',
  'isInaccessible',
] as const;

// 429 is a 4xx status but a passing one, so none of the questions holds. A TypeError and undefined
// get the status NaN, for which the comparisons are false.
it.each([
  { failure: new HttpErrorResponse({ status: 0 }), why: ['hasNoAnswer', 'leavesDoubt'] },
  { failure: new HttpErrorResponse({ status: 404, error: PAGE }), why: ['leavesDoubt'] },
  { failure: new ErrorResponse(429), why: [] },
  { failure: new ErrorResponse(401), why: ['isRefused', 'isSignedOut'] },
  { failure: new ErrorResponse(403), why: ['isRefused', 'isForbidden', 'isInaccessible'] },
  { failure: new ErrorResponse(404), why: ['isRefused', 'isNotFound', 'isInaccessible'] },
  { failure: new TypeError('A fault of the app'), why: [] },
  { failure: undefined, why: [] },
])('says why a request failed: $failure', ({ failure, why }) => {
  const found = whyFailed(failure);
  expect(QUESTIONS.filter((question) => found[question])).toEqual(why);
});

// `wordsIn` descends into lists and objects and joins what it finds with line breaks. The number 3
// has no values, so it adds nothing; [''] ends as undefined, hence no first detail.
it.each([
  { detail: 'Sem estoque.', reads: ['Sem estoque.'] },
  { detail: ['Sem estoque.', 'Outro motivo.'], reads: ['Sem estoque.\nOutro motivo.'] },
  { detail: { code: ['Cupom vencido.'], tries: 3 }, reads: ['Cupom vencido.'] },
  { detail: [''], reads: [] },
  { detail: null, reads: [] },
])('reads the reason $detail as text', ({ detail, reads }) => {
  const { details, errors } = ErrorResponse.of({ status: 400, error: { errors: [{ detail }] } });
  expect([details, errors[0]!.detail]).toEqual([reads, reads[0]]);
});
