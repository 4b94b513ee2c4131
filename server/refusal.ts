/** Thrown anywhere in a request to answer it with an error document. */
export class Refusal extends Error {
  readonly status: number;
  /** Further members of the error, such as `code` or the `suggestion` of a search. */
  readonly more: Record<string, unknown>;

  constructor(status: number, detail: string, more: Record<string, unknown> = {}) {
    super(detail);
    this.status = status;
    this.more = more;
  }
}

export const notFound = (what = 'Não encontrado.') => new Refusal(404, what, { code: 'not_found' });
export const invalid = (what: string) => new Refusal(400, what, { code: 'invalid' });
export const tooLarge = () => new Refusal(413, 'O envio é grande demais.', { code: 'too_large' });
export const throttled = (what: string) => new Refusal(429, what, { code: 'throttled' });
export const signInFirst = () =>
  new Refusal(401, 'As credenciais de autenticação não foram fornecidas.', { code: 'not_authenticated' });
export const forbidden = (what = 'Você não tem permissão para executar essa ação.') =>
  new Refusal(403, what, { code: 'permission_denied' });
