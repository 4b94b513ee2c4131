import type { Call, Entry, Extension, Values } from '../extension.ts';
import { hashPassword, isPassword, SHORTEST_PASSWORD } from '../passwords.ts';
import { forbidden, invalid, notFound, Refusal } from '../refusal.ts';
import { ADDRESS_TEXTS } from '../types/core.ts';
import { idsIn, isObject, keepOnly, pick, refuseLong } from '../values.ts';
import { tokenFor } from '../tokens.ts';

/** What a person may write about himself; all else in his record is the shop's. */
const OWN_FIELDS = [
  'username',
  'first_name',
  'middle_name',
  'last_name',
  'email',
  'phone',
  'mobile',
  'gender',
  'dob',
  'marital_status',
  'default_shipping_address',
  'default_billing_address',
];

export const ACCOUNT: Extension = {
  actions: {
    'POST token': async (call) => {
      const { username_or_email: name, password } = isObject(call.body) ? call.body : {};
      const user = userNamed(call, name);
      // Without an account a password is checked all the same: the time it takes tells nobody which names exist.
      const fits = isPassword(password, user?.['password'] ?? NO_ACCOUNT);
      if (!fits || !user || user['is_active'] === false)
        throw new Refusal(400, 'Usuário ou senha inválidos.', { code: 'invalid' });
      call.world.change('User', user.id, { last_login: new Date().toISOString() });
      return call.plain({ data: { token: await tokenFor(user) } });
    },

    'POST user/sign-up': async (call) => {
      const { address, password, ...sent } = call.sent('User');
      const values = pick(sent, OWN_FIELDS);
      const home = isObject(address) ? pick(address, ADDRESS_TEXTS) : undefined;
      refuseLong({ ...values, home });
      const named = { username: null, first_name: null, email: null, ...values };
      const problems = [...taken(call, values), ...mistakes(named), ...tooShort(password)];
      if (problems.length) return call.plain({ errors: problems }, 400);

      const user = call.world.add('User', {
        ...NEW_USER,
        ...values,
        password: hashPassword(String(password)),
        default_shipping_address: null,
        default_billing_address: null,
        created: new Date().toISOString(),
      });
      if (home) {
        const { id } = call.world.add('Address', { ...home, country: 'BR', user: user.id });
        call.world.change('User', user.id, { default_shipping_address: id, default_billing_address: id });
      }
      return call.plain({ data: { token: await tokenFor(user) } }, 201);
    },

    // Success means "taken". The record that the app expects says nothing about its owner.
    'POST user/username_email_check': (call) => {
      if (!taken(call, call.sent('User')).length) throw notFound();
      return call.plain({ data: { type: 'User', id: '0', attributes: {} } });
    },

    'PATCH user/change_pass': (call) => {
      const user = call.needUser();
      const { password, data } = call.sent('User');
      if (!isPassword(password, user['password'])) throw invalid('A senha digitada não é a da sua conta.');
      // Whoever knew the old password is out; the phone in hand goes on.
      setPassword(call, user, isObject(data) ? data['newPass'] : undefined, call.session!.jti);
      return call.one('User', user);
    },

    'GET userpermissions': (call) => {
      const user = call.needUser();
      const groups = idsIn(user['groups']).flatMap((id) => call.world.get('Group', id) ?? []);
      const held = new Set([
        ...idsIn(user['user_permissions']),
        ...groups.flatMap((group) => idsIn(group['permissions'])),
      ]);
      const all = call.world.all('Permission');
      return call.list('Permission', {
        rows: call.superuser ? all : all.filter(({ id }) => held.has(id)),
      });
    },

    'POST social-network/social-account/sign_google_account': refuseSocial,
    'POST social-network/social-account/sign_facebook_account': refuseSocial,
  },

  types: {
    User: {
      secret: ['password', 'kept_session'],
      fixed: ['empty_pass', 'last_login', 'kept_session'],
      saving: (values, before, call) => {
        if (!call.superuser) keepOnly(values, OWN_FIELDS);
        // What stays as it is was accepted before: accounts of visitors have names of their own.
        const changed = Object.entries(values).filter(([field, value]) => value !== before?.[field]);
        const problems = [...taken(call, values, before), ...mistakes(Object.fromEntries(changed))];
        if (problems.length) throw invalid(problems.join(' '));
        if (values['password']) Object.assign(values, stored(values['password']));
        else delete values['password'];
      },
    },
  },
};

const NO_ACCOUNT = hashPassword('');

const NEW_USER = {
  middle_name: '',
  groups: [],
  user_permissions: [],
  empty_pass: false,
  is_active: true,
  is_staff: false,
  is_superuser: false,
};

/** The account with this taxpayer number or e-mail. */
export function userNamed(call: Call, name: unknown): Entry | undefined {
  const text = typeof name === 'string' && name.trim().toLowerCase();
  if (!text) return undefined;
  return call.world
    .all('User')
    .find((user) => user['username'] === text || String(user['email'] ?? '').toLowerCase() === text);
}

/** Ends the user's sessions too, but for the one named. */
export function setPassword(call: Call, user: Entry, password: unknown, keptSession?: string): void {
  const [problem] = tooShort(password);
  if (problem) throw invalid(problem);
  call.world.change('User', user.id, { ...stored(password, keptSession), empty_pass: false });
}

const stored = (password: unknown, keptSession: string | null = null): Values => ({
  password: hashPassword(String(password)),
  kept_session: keptSession,
});

/** What another account already uses. */
function taken(call: Call, { username, email }: Values, self?: Entry): string[] {
  const byOther = (name: unknown) => {
    const user = userNamed(call, name);
    return !!user && user.id !== self?.id;
  };
  const document = String(username ?? '').length > 11 ? 'CNPJ' : 'CPF';
  return [
    ...(byOther(username) ? [`${document} já cadastrado.`] : []),
    ...(byOther(email) ? ['Email já cadastrado.'] : []),
  ];
}

const ACCEPTED: Record<string, [form: RegExp, problem: string]> = {
  username: [/^(\d{11}|\d{14})$/, 'CPF ou CNPJ inválido.'],
  email: [/^(?=.{1,254}$)[^\s@]+@[^\s@.]+(\.[^\s@.]+)+$/, 'Email inválido.'],
  first_name: [/\S/, 'Informe seu nome.'],
};

const isDay = (value: unknown) => {
  const day = new Date(`${String(value)}T00:00Z`);
  return !Number.isNaN(day.getTime()) && day.toISOString().startsWith(`${String(value)}T`);
};

/** What is wrong with the attributes that a person writes about himself. */
function mistakes(values: Values): string[] {
  return Object.entries(values).flatMap(([field, value]) => {
    const [form, problem] = ACCEPTED[field] ?? [];
    if (form) return typeof value === 'string' && form.test(value) ? [] : problem!;
    if (field === 'dob' && value) return isDay(value) ? [] : 'Data de nascimento inválida.';
    return OWN_FIELDS.includes(field) && isObject(value) ? `"${field}" precisa ser um texto.` : [];
  });
}

const tooShort = (password: unknown): string[] =>
  typeof password === 'string' && password.length >= SHORTEST_PASSWORD
    ? []
    : [`A senha precisa de ao menos ${SHORTEST_PASSWORD} caracteres.`];

function refuseSocial(): never {
  throw forbidden('A entrada por redes sociais não está disponível.');
}
