import type { Call, Entry, Extension, Values, World } from '../extension.ts';
import { hashPassword, isPasswordOf, SHORTEST_PASSWORD } from '../passwords.ts';
import { forbidden, invalid, notFound } from '../refusal.ts';
import { freeOrders } from '../staff-work.ts';
import { ADDRESS_TEXTS } from '../types/core.ts';
import { idsIn, isObject, keepOnly, pick, refuseLong, refuseObjects } from '../values.ts';
import { tokenFor } from '../tokens.ts';
import { endRuns } from './deliveries.ts';

/** The attributes of a user that the user may write; only the shop writes the others. */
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
      if (!(await isPasswordOf(user, password, call, name)) || !user || user.is_active === false)
        throw invalid('Usuário ou senha inválidos.');
      call.world.change('User', user.id, { last_login: new Date().toISOString() });
      return call.plain({ data: { token: await tokenFor(user) } });
    },

    'POST user/sign-up': async (call) => {
      const { address, password, ...sent } = call.sent('User');
      const values = pick(sent, OWN_FIELDS);
      const home = isObject(address) ? pick(address, ADDRESS_TEXTS) : undefined;
      refuseObjects({ ...home, ...values });
      refuseLong({ ...values, home });
      const named = { username: null, first_name: null, email: null, ...values };
      const problems = [...taken(call, values), ...mistakes(named), ...tooShort(password)];
      if (problems.length) return call.plain({ errors: problems }, 400);
      call.needRoom();
      const hash = await hashPassword(String(password), call);
      // During the hash, the same person may have signed up.
      const late = taken(call, values);
      if (late.length) return call.plain({ errors: late }, 400);

      const user = call.add('User', {
        ...NEW_USER,
        ...values,
        password: hash,
        default_shipping_address: null,
        default_billing_address: null,
        created: new Date().toISOString(),
      });
      if (home) {
        const { id } = call.add('Address', { ...home, country: 'BR', user: user.id });
        call.world.change('User', user.id, { default_shipping_address: id, default_billing_address: id });
      }
      return call.plain({ data: { token: await tokenFor(user) } }, 201);
    },

    // Success means "taken". The app expects a record; an empty one does not reveal whose account it is.
    'POST user/username_email_check': (call) => {
      if (!taken(call, call.sent('User')).length) throw notFound();
      return call.plain({ data: { type: 'User', id: '0', attributes: {} } });
    },

    'PATCH user/change_pass': async (call) => {
      const user = call.user!;
      const { password, data } = call.sent('User');
      const hash = await hashNew(isObject(data) ? data.newPass : undefined, call);
      if (!(await isPasswordOf(user, password, call)))
        throw invalid('A senha digitada não é a da sua conta.');
      // Ends all sessions but the one that sent this request.
      setPassword(user, hash, call.world, call.session!.jti);
      return call.one('User', user);
    },

    'POST user': saveAccount,
    'PATCH user/:id': saveAccount,

    'GET userpermissions': (call) => {
      const user = call.user!;
      const groups = idsIn(user.groups).flatMap((id) => call.world.get('Group', id) ?? []);
      const held = new Set([
        ...idsIn(user.user_permissions),
        ...groups.flatMap((group) => idsIn(group.permissions)),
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
      secret: ['password', 'kept_session', 'ended_sessions'],
      fixed: ['password', 'empty_pass', 'last_login', 'kept_session', 'ended_sessions'],
      saving: (values, before, call) => {
        if (!call.superuser) keepOnly(values, OWN_FIELDS);
        // Only changes are checked: guest accounts have usernames that no sign-up would accept.
        const changed = Object.entries(values).filter(([field, value]) => value !== before?.[field]);
        const problems = [...taken(call, values, before), ...mistakes(Object.fromEntries(changed))];
        // Staff can read the addresses of others.
        const isOther = ([field, id]: [string, unknown]) =>
          field.startsWith('default_') && id && call.world.get('Address', id)?.user !== before?.id;
        if (!call.superuser && changed.some(isOther)) problems.push('Escolha um dos seus endereços.');
        if (problems.length) throw invalid(problems.join(' '));
      },
      removed: ({ id }, { world }) => {
        freeOrders(id, world);
        endRuns(id, world);
      },
    },
  },
};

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
export function userNamed({ world }: Call, name: unknown): Entry | undefined {
  const text = typeof name === 'string' && name.trim().toLowerCase();
  return text ? (world.with('User', 'username', text)[0] ?? world.with('User', 'email', text)[0]) : undefined;
}

/** Saves an account from its owner's form or from the back office, where superusers can also set the password. */
async function saveAccount(call: Call): Promise<Response> {
  const { password, ...values } = call.sent('User');
  const hash = call.superuser && password ? await hashPassword(String(password), call) : undefined;
  const { id } = call.params;
  const user = call.save('User', values, id);
  if (hash) setPassword(user, hash, call.world);
  return call.one('User', user, id ? 200 : 201);
}

export async function hashNew(password: unknown, call: Call): Promise<string> {
  const [problem] = tooShort(password);
  if (problem) throw invalid(problem);
  return hashPassword(String(password), call);
}

/**
 * Saves the hash of a new password. All sessions but `kept_session` end, and so do the codes and links for a password
 * reset: they are valid for the former password only.
 */
export function setPassword(
  user: Entry,
  hash: string,
  world: World,
  kept_session: string | null = null,
): void {
  world.change('User', user.id, { password: hash, kept_session, ended_sessions: [], empty_pass: false });
}

/** An error for each of username and e-mail that another account already uses. */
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
  // `\p{C}`: control characters would reach the terminal that the server runs in.
  email: [/^(?=.{1,254}$)[^\s\p{C}@]+@[^\s\p{C}@.]+(\.[^\s\p{C}@.]+)+$/u, 'Email inválido.'],
  first_name: [/\S/, 'Informe seu nome.'],
};

const isDay = (value: unknown) => {
  const day = new Date(`${String(value)}T00:00Z`);
  return !Number.isNaN(day.getTime()) && day.toISOString().startsWith(`${String(value)}T`);
};

/** The errors in the attributes that users write in their own record. */
function mistakes(values: Values): string[] {
  return Object.entries(values).flatMap(([field, value]) => {
    const [form, problem] = ACCEPTED[field] ?? [];
    if (form) return typeof value === 'string' && form.test(value) ? [] : problem!;
    return field === 'dob' && value && !isDay(value) ? 'Data de nascimento inválida.' : [];
  });
}

const tooShort = (password: unknown): string[] =>
  typeof password === 'string' && password.length >= SHORTEST_PASSWORD
    ? []
    : [`A senha precisa de ao menos ${SHORTEST_PASSWORD} caracteres.`];

function refuseSocial(): never {
  throw forbidden('A entrada por redes sociais não está disponível.');
}
