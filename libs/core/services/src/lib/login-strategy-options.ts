import type { HttpErrorResponse } from '@angular/common/http';
import { AuthToken } from './auth/auth-token';

export type Operation = 'login' | 'register' | 'requestPass' | 'resetPass' | 'logout' | 'refreshToken';

interface OperationSettings {
  endpoint: string;
  method: string;
  /** The path to open next; `tfa_required` when a second factor is still missing. */
  redirect: { success: string | null; failure: string | null; tfa_required?: string | null };
  defaultMessages: string[];
  /** Refuses an answer whose token is missing or has expired. */
  requireValidToken: boolean;
}

/** The settings of the sign-in strategy, each of which the app's setup may replace. */
export class LoginStrategyOptions implements Record<Operation, OperationSettings> {
  baseEndpoint = '';
  login = operation('/api/token/', '/', 'Você foi logado com sucesso.');
  register = operation('/api/user/sign-up/', '/', 'Sua conta foi criada com sucesso, boas compras!');
  requestPass = operation(
    '/api/user/forget-password/',
    null,
    'If the email entered is an account, we have sent you an email with password reset instructions.',
  );
  resetPass = operation('/api/user/reset-password/', '/', 'Sua senha foi alterada com sucesso.');
  logout = { ...operation('logout', '/', 'Você foi desconectado com sucesso.'), method: 'DELETE' };
  refreshToken = operation('refresh-token', null, 'Seu token foi atualizado com sucesso.');
  token = { class: AuthToken, key: 'data.token', getter: jwtTokenGetter };
  errors = { getter: errorGetter };
  messages = { key: 'data.messages', getter: valueAt<string[]> };
}

function operation(endpoint: string, success: string | null, message: string): OperationSettings {
  return {
    endpoint,
    method: 'POST',
    redirect: { success, failure: null },
    defaultMessages: [message],
    requireValidToken: false,
  };
}

function valueAt<T>(body: unknown, key: string): T | undefined {
  const value = key
    .split('.')
    .reduce<unknown>((held, name) => (held as Record<string, unknown> | null)?.[name], body);
  return value as T | undefined;
}

const jwtTokenGetter = valueAt<string>;

/** The server sends its reasons in the first member of the answer's body. */
function errorGetter({ error: body }: HttpErrorResponse): unknown {
  return body instanceof Object ? Object.values(body)[0] : undefined;
}
