import { randomBytes, randomInt } from 'node:crypto';
import type { Call, Entry, Extension, Values, World } from '../extension.ts';
import { isPasswordOf, attemptKey } from '../passwords.ts';
import { invalid, Refusal } from '../refusal.ts';
import { shopAddress } from '../shop-address.ts';
import { isObject } from '../values.ts';
import { hashNew, setPassword, userNamed } from './account.ts';

/** Expires at `until`, or earlier when the account's password changes. */
interface Secret {
  until: number;
  password: unknown;
}

interface SentCode extends Secret {
  code: string;
  triesLeft: number;
}

interface ResetToken extends Secret {
  userId: string;
}

const LIFETIME_MS = 30 * 60 * 1000;
const MOST_TRIES = 5;
/** Without letters and digits that look alike. */
const ALPHABET = 'ABCDEFGHJKLMNPQRSTUVWXYZ23456789';

export const PASSWORD_RESET: Extension = {
  actions: {
    // Names without an account get a code too, which is never sent: the answer must not reveal who is a customer.
    'POST user/forget-password': (call) => {
      const { username, email } = attributesOf(call);
      const name = username ?? email;
      const user = userNamed(call, name);
      const code = Array.from({ length: 6 }, () => ALPHABET[randomInt(ALPHABET.length)]).join('');
      codes(call.world).set(attemptKey(user, name), { ...secretFor(user), code, triesLeft: MOST_TRIES });
      if (user) sendCode(code, user, call.world);
      return call.plain({ data: typeof email === 'string' ? { email: masked(email) } : {} });
    },

    'POST user/validate_code': (call) => {
      const { username, email, data } = attributesOf(call);
      const name = username ?? email;
      const user = userNamed(call, name);
      const sent = codes(call.world).get(attemptKey(user, name));
      if (!sent?.triesLeft || !isGood(sent, user)) throw oldCode();
      if (!user || !isObject(data) || data.code !== sent.code)
        throw --sent.triesLeft ? invalid('Código Invalido') : oldCode();
      // The right code can be sent again until it expires: the app repeats the request if this answer is lost.
      return call.plain({ data: { token: makeResetToken(user, call.world) } });
    },

    'POST user/reset-password': async (call) => {
      const { token, password } = attributesOf(call);
      const resetToken = resetTokens(call.world).get(String(token));
      if (!resetToken || resetToken.until < Date.now()) throw invalid(OLD_LINK);
      const hash = await hashNew(password);
      const user = call.world.get('User', resetToken.userId);
      if (user && isGood(resetToken, user)) setPassword(user, hash, call.world);
      // A repeated request, whose first answer was lost, finds the new password already set.
      else if (!(await isPasswordOf(user, password, call))) throw invalid(OLD_LINK);
      return call.plain({ data: {} });
    },
  },
};

const oldCode = () =>
  new Refusal(400, 'Esse código não vale mais. Peça um novo código.', { code: 'code_expired' });
const OLD_LINK = 'O link não é mais valido, por favor tente novamente';

const secretFor = (user: Entry | undefined): Secret => ({
  until: Date.now() + LIFETIME_MS,
  password: user?.password,
});

const isGood = ({ until, password }: Secret, user: Entry | undefined) =>
  until > Date.now() && password === user?.password;

function sendCode(code: string, user: Entry, world: World): void {
  // Not the request's `Host` header: an attacker could make the link lead to another server.
  const link = `${shopAddress()}/auth/reset-password?code=${makeResetToken(user, world)}`;
  // This demo sends no mail, so its operator passes the code on.
  console.info(`Senha de ${user.email}: código ${code}, ou ${link}`);
  world.state<unknown[]>('sent codes', () => []).push({ email: user.email, code, link });
}

/** A token that lets its holder set the password once. */
function makeResetToken(user: Entry, world: World): string {
  const resetToken = randomBytes(24).toString('base64url');
  resetTokens(world).set(resetToken, { ...secretFor(user), userId: user.id });
  return resetToken;
}

const codes = (world: World) => world.state('reset codes', () => new Map<Entry | string, SentCode>());
const resetTokens = (world: World) => world.state('reset tokens', () => new Map<string, ResetToken>());

/** The app sends these requests as JSON:API documents; a plain object is accepted too. */
function attributesOf(call: Call): Values {
  const body = isObject(call.body) ? call.body : {};
  const data = isObject(body.data) ? body.data : undefined;
  return isObject(data?.attributes) ? data.attributes : body;
}

const masked = (email: string) => email.replace(/^(.)[^@]*/, '$1***');
