import { randomBytes, randomInt } from 'node:crypto';
import type { Call, Entry, Extension, Values, World } from '../extension.ts';
import { invalid } from '../refusal.ts';
import { shopAddress } from '../shop-address.ts';
import { isObject } from '../values.ts';
import { setPassword, userNamed } from './account.ts';

interface SentCode {
  userId: string;
  code: string;
  triesLeft: number;
  until: number;
}

const LIFETIME = 30 * 60 * 1000;
const TRIES = 5;
/** Without letters and digits that look alike. */
const ALPHABET = 'ABCDEFGHJKLMNPQRSTUVWXYZ23456789';

export const PASSWORD_RESET: Extension = {
  actions: {
    // Unknown accounts get a success too: the answer must not tell who is a customer.
    'POST user/forget-password': (call) => {
      const { username, email } = attributesOf(call);
      const user = userNamed(call, username ?? email);
      if (user) sendCode(call, user);
      return call.plain({ data: typeof email === 'string' ? { email: masked(email) } : {} });
    },

    'POST user/validate_code': (call) => {
      const { username, email, data } = attributesOf(call);
      const user = userNamed(call, username ?? email);
      const sent = user && codes(call.world).get(user.id);
      const fits = sent && sent.until > Date.now() && isObject(data) && data['code'] === sent.code;
      if (sent && !fits && --sent.triesLeft <= 0) codes(call.world).delete(sent.userId);
      if (!fits) throw invalid('Código Invalido');
      // It stays good until it is used: the answer may be lost on its way.
      return call.plain({ data: { token: makePass(call.world, sent.userId) } });
    },

    'POST user/reset-password': (call) => {
      const { token, password } = attributesOf(call);
      const pass = passes(call.world).get(String(token));
      const user = pass && pass.until > Date.now() && call.world.get('User', pass.userId);
      if (!user) throw invalid('O link não é mais valido, por favor tente novamente');
      setPassword(call, user, password);
      passes(call.world).delete(String(token));
      codes(call.world).delete(user.id);
      return call.plain({ data: {} });
    },
  },
};

function sendCode(call: Call, user: Entry): void {
  const code = Array.from({ length: 6 }, () => ALPHABET[randomInt(ALPHABET.length)]).join('');
  codes(call.world).set(user.id, { userId: user.id, code, triesLeft: TRIES, until: Date.now() + LIFETIME });
  // Not the request's own host: whoever asks could choose where the code goes.
  const link = `${shopAddress()}/auth/reset-password?code=${makePass(call.world, user.id)}`;
  // This demo sends no mail, so its operator passes the code on.
  console.info(`Senha de ${user['email']}: código ${code}, ou ${link}`);
  call.world.note<unknown[]>('sent codes', () => []).push({ email: user['email'], code, link });
}

/** A secret that lets its holder set the password once. */
function makePass(world: World, userId: string): string {
  const pass = randomBytes(24).toString('base64url');
  passes(world).set(pass, { userId, until: Date.now() + LIFETIME });
  return pass;
}

const codes = (world: World) => world.note('reset codes', () => new Map<string, SentCode>());
const passes = (world: World) =>
  world.note('reset passes', () => new Map<string, { userId: string; until: number }>());

/** The app's versions write these requests as a JSON:API document or as a plain object. */
function attributesOf(call: Call): Values {
  const body = isObject(call.body) ? call.body : {};
  const data = isObject(body['data']) ? body['data'] : undefined;
  return isObject(data?.['attributes']) ? data['attributes'] : body;
}

const masked = (email: string) => email.replace(/^(.)[^@]*/, '$1***');
