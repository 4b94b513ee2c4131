import { randomInt } from 'node:crypto';
import type { Call, Entry, Extension, Values, World } from '../extension.ts';
import { isPasswordOf, attemptKey } from '../passwords.ts';
import { invalid, Refusal } from '../refusal.ts';
import { shopAddress } from '../shop-address.ts';
import { accountOf, readResetToken, resetTokenFor } from '../tokens.ts';
import { isObject } from '../values.ts';
import { hashNew, setPassword, userNamed } from './account.ts';

/** Expires at `until`, or earlier when the account's password or e-mail changes. */
interface SentCode {
  until: number;
  account: string;
  code: string;
  triesLeft: number;
}

const LIFETIME_MS = 30 * 60 * 1000;
const MOST_TRIES = 5;
/** Names without an account, for which anyone can ask codes without end. */
const MOST_NAMES = 10_000;
/** How many codes tests can read. */
const MOST_SHOWN = 100;
/** Without letters and digits that look alike. */
const ALPHABET = 'ABCDEFGHJKLMNPQRSTUVWXYZ23456789';

export const PASSWORD_RESET: Extension = {
  actions: {
    // Names without an account get a code too, which is never sent: the answer must not reveal who is a customer.
    'POST user/forget-password': async (call) => {
      const { username, email } = attributesOf(call);
      const name = username ?? email;
      const user = userNamed(call, name);
      const code = Array.from({ length: 6 }, () => ALPHABET[randomInt(ALPHABET.length)]).join('');
      const codes = codesFor(user, call.world);
      const until = Date.now() + LIFETIME_MS;
      codes.set(attemptKey(user, name), { until, account: accountOf(user), code, triesLeft: MOST_TRIES });
      if (user) await sendCode(code, user, call.world);
      else if (codes.size > MOST_NAMES) codes.delete(codes.keys().next().value!);
      return call.plain({ data: typeof email === 'string' ? { email: masked(email) } : {} });
    },

    'POST user/validate_code': async (call) => {
      const { username, email, data } = attributesOf(call);
      const name = username ?? email;
      const user = userNamed(call, name);
      const sent = codesFor(user, call.world).get(attemptKey(user, name));
      if (!sent?.triesLeft || !isGood(sent, user)) throw oldCode();
      if (!user || !isObject(data) || data.code !== sent.code)
        throw --sent.triesLeft ? invalid('Código Inválido') : oldCode();
      // The right code can be sent again until it expires: the app repeats the request if this answer is lost.
      return call.plain({ data: { token: await resetTokenFor(user, LIFETIME_MS) } });
    },

    'POST user/reset-password': async (call) => {
      const { token, password } = attributesOf(call);
      if (!(await readResetToken(token, call.world))) throw invalid(OLD_LINK);
      const hash = await hashNew(password, call);
      const { user, isNew } = (await readResetToken(token, call.world)) ?? {};
      if (user && isNew) setPassword(user, hash, call.world);
      // A repeated request, whose first answer was lost, finds the new password already set.
      else if (!(await isPasswordOf(user, password, call))) throw invalid(OLD_LINK);
      return call.plain({ data: {} });
    },
  },
};

const oldCode = () =>
  new Refusal(400, 'Esse código não vale mais. Peça um novo código.', { code: 'code_expired' });
const OLD_LINK = 'O link não é mais válido, por favor tente novamente';

const isGood = ({ until, account }: SentCode, user: Entry | undefined) =>
  until > Date.now() && account === accountOf(user);

async function sendCode(code: string, user: Entry, world: World): Promise<void> {
  // Not the request's `Host` header: an attacker could make the link lead to another server.
  const link = `${shopAddress()}/auth/reset-password?code=${await resetTokenFor(user, LIFETIME_MS)}`;
  // This demo sends no mail, so its operator passes the code on.
  console.info(`Senha de ${user.email}: código ${code}, ou ${link}`);
  const sent = world.state<unknown[]>('sent codes', () => []);
  if (sent.push({ email: user.email, code, link }) > MOST_SHOWN) sent.shift();
}

const codesFor = (user: Entry | undefined, world: World) =>
  world.state(`reset codes of ${user ? 'accounts' : 'others'}`, () => new Map<Entry | string, SentCode>());

/** The app sends these requests as JSON:API documents; a plain object is accepted too. */
function attributesOf(call: Call): Values {
  const body = isObject(call.body) ? call.body : {};
  const data = isObject(body.data) ? body.data : undefined;
  return isObject(data?.attributes) ? data.attributes : body;
}

const masked = (email: string) => email.replace(/^(.)[^@]*/, '$1***');
