type Words = readonly [header: string, message: string];

/** What a customer hears whose new password the server has taken. */
export const CHANGED: Words = ['Senha Alterada', 'Sua senha foi alterada com sucesso, boas compras.'];

/** The same where a try got no answer and the next is refused: a code or link that has served is refused too. */
export const MAY_BE_CHANGED: Words = [
  'Ops!',
  'Sua senha pode já ter sido alterada. Tente entrar com a senha nova.',
];
