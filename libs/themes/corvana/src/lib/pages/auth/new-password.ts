type Words = readonly [header: string, message: string];

/** The message after the server has accepted a new password. */
export const CHANGED: Words = ['Senha Alterada', 'Sua senha foi alterada com sucesso, boas compras.'];

/** The message when a repeated request is refused: the first one may have used up the code or link. */
export const MAY_BE_CHANGED: Words = [
  'Ops!',
  'Sua senha pode já ter sido alterada. Tente entrar com a senha nova.',
];
