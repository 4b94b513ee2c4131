import { hashPassword } from '../passwords.ts';
import { placeOf } from '../postal-codes.ts';
import type { Row, Seed } from '../world.ts';
import { DEMO_PASSWORD } from './demo-password.ts';
import { SETTINGS_SEED } from './settings.ts';

export { DEMO_PASSWORD };

type Home = [postalCode: string, number: string, complement?: string];

interface Person {
  name: string;
  /** Printed with the sign-in names when the server starts; people without a role exist only for their orders. */
  role?: string;
  username: string;
  email: string;
  gender?: string;
  /** The app asks people without an address to complete their sign-up. */
  home?: Home;
  /** The address has no coordinates, so the app's pages for drivers have to request them. */
  isUnlocated?: boolean;
  more?: Partial<Row>;
}

const VILA_MARIANA: Home = ['04010100', '812', 'Apto 34'];

/** The position in this list, from 1, is the user's id. */
export const PEOPLE: Person[] = [
  {
    name: 'Rita Moraes',
    role: 'gerente: tudo',
    username: '98765432100',
    email: 'rita@example.org',
    gender: 'F',
    home: VILA_MARIANA,
    more: { is_staff: true, is_superuser: true },
  },
  {
    name: 'Ana Clara Silva',
    role: 'cliente com endereços e pedidos',
    username: '52998224725',
    email: 'ana@example.org',
    gender: 'F',
    home: ['04048060', '215', 'Casa 2'],
  },
  {
    name: 'João Pereira',
    role: 'cliente sem endereço',
    username: '11144477735',
    email: 'joao@example.org',
    gender: 'M',
  },
  { name: 'Visitante', role: 'conta de visitante', username: 'guest_4f7a21', email: 'visita@example.org' },
  {
    name: 'Carlos Nunes',
    role: 'separa pedidos',
    username: '12345678909',
    email: 'carlos@example.org',
    home: VILA_MARIANA,
    more: { is_staff: true, groups: ['1'] },
  },
  {
    name: 'Paula Reis',
    role: 'embala pedidos',
    username: '24681357928',
    email: 'paula@example.org',
    home: VILA_MARIANA,
    more: { is_staff: true, groups: ['2'] },
  },
  {
    name: 'Diego Ramos',
    role: 'entrega pedidos',
    username: '13579246828',
    email: 'diego@example.org',
    home: VILA_MARIANA,
    more: { is_staff: true, groups: ['3'] },
  },
  {
    name: 'Bia Costa',
    role: 'balcão de retirada',
    username: '32165498791',
    email: 'bia@example.org',
    home: VILA_MARIANA,
    more: { is_staff: true, groups: ['4'] },
  },
  {
    name: 'Lúcia Alves',
    role: 'conta sem senha própria',
    username: '45678912364',
    email: 'lucia@example.org',
    gender: 'F',
    home: ['13025001', '90'],
    isUnlocated: true,
    more: { empty_pass: true },
  },
  {
    name: 'Otávio Lima',
    role: 'funcionário sem grupo',
    username: '85296374100',
    email: 'otavio@example.org',
    home: VILA_MARIANA,
    more: { is_staff: true },
  },
  {
    name: 'Padaria Estrela Dourada',
    role: 'empresa',
    username: '11222333000181',
    email: 'padaria@example.org',
    home: ['01001000', '301', 'Loja 1'],
  },
  {
    name: 'Camila Rocha',
    role: 'separa pedidos, dois são dela',
    username: '31415926590',
    email: 'camila@example.org',
    gender: 'F',
    home: VILA_MARIANA,
    more: { is_staff: true, groups: ['1'] },
  },
  {
    name: 'Jonas Teles',
    role: 'embala pedidos, um já começado',
    username: '27182818205',
    email: 'jonas@example.org',
    home: VILA_MARIANA,
    more: { is_staff: true, groups: ['2'] },
  },
  {
    name: 'Wesley Prado',
    role: 'entrega pedidos',
    username: '16180339805',
    email: 'wesley@example.org',
    home: VILA_MARIANA,
    more: { is_staff: true, groups: ['3'] },
  },
  {
    name: 'Sônia Freitas',
    role: 'balcão de retirada',
    username: '14142135651',
    email: 'sonia@example.org',
    gender: 'F',
    home: VILA_MARIANA,
    more: { is_staff: true, groups: ['4'] },
  },
  {
    name: 'Marina Duarte',
    username: '57721566401',
    email: 'marina@example.org',
    gender: 'F',
    home: ['04101200', '58', 'Apto 102'],
  },
  {
    name: 'Geraldo Pinto',
    username: '17320508052',
    email: 'geraldo@example.org',
    home: ['04304030', '1190'],
  },
  {
    name: 'Helena Sato',
    username: '22360679767',
    email: 'helena@example.org',
    gender: 'F',
    home: ['04119070', '77', 'Apto 61'],
  },
  {
    name: 'Tiago Barros',
    username: '26457513182',
    email: 'tiago@example.org',
    home: ['04038010', '340', 'Fundos'],
  },
  {
    name: 'Creche Girassol',
    username: '22333444000181',
    email: 'creche@example.org',
    home: ['04310010', '402'],
  },
];

const TIMESTAMPS = { created: '2025-03-02T12:00:00.000Z', updated: '2025-03-02T12:00:00.000Z' };

const password = await hashPassword(DEMO_PASSWORD);

function users(): Row[] {
  return PEOPLE.map(({ name, username, email, gender = 'M', home, more }, at) => {
    const [first, ...others] = name.split(' ');
    const address = home ? addressId(at) : null;
    return {
      id: String(at + 1),
      username,
      first_name: first,
      middle_name: others.slice(0, -1).join(' '),
      last_name: others.at(-1) ?? '',
      email,
      phone: `(11) 98765-${4321 + at}`,
      gender,
      dob: `19${80 + at}-02-28`,
      marital_status: 'S',
      password,
      empty_pass: false,
      is_active: true,
      is_email_verified: true,
      is_staff: false,
      is_superuser: false,
      groups: [],
      user_permissions: [],
      default_shipping_address: address,
      default_billing_address: address,
      ...TIMESTAMPS,
      ...more,
    };
  });
}

/** The id of a person's home address, by their index in `PEOPLE`. */
const addressId = (at: number) => String(101 + at);

function addresses(): Row[] {
  const homes = PEOPLE.flatMap(({ name, home, isUnlocated }, at) =>
    home
      ? {
          ...address(addressId(at), String(at + 1), 'Minha casa', name, home),
          ...(isUnlocated && { latitude: null, longitude: null }),
        }
      : [],
  );
  const ana = (id: string, nickname: string, place: Home) => ({
    ...address(id, '2', nickname, 'Ana Clara Silva', place),
    is_default: false,
  });
  return [
    ...homes,
    ana('121', 'Trabalho', ['01310100', '900', 'Sala 52']),
    ana('122', 'Casa da mãe', ['11060002', '467', 'Apto 12']),
    // No store delivers there.
    ana('123', 'Apartamento da praia', ['22021001', '1702', 'Apto 801']),
  ];
}

function address(id: string, user: string, nickname: string, name: string, home: Home): Row {
  const [postalCode, number, complement = ''] = home;
  const place = placeOf(postalCode)!;
  const [first, ...others] = name.split(' ');
  return {
    id,
    user,
    nickname,
    first_name: first,
    last_name: others.join(' '),
    company_name: '',
    street_address_1: place.street,
    street_address_2: complement,
    street_address_3: place.district,
    number,
    city: place.city,
    state: place.state,
    postal_code: postalCode,
    country: 'BR',
    phone: '(11) 98765-4321',
    is_default: true,
    latitude: place.latitude,
    longitude: place.longitude,
    ...TIMESTAMPS,
  };
}

const GROUPS = ['Separadores', 'Embaladores', 'Entregadores', 'Balcão de retirada'];

const RIGHTS: [codename: string, name: string, on: string][] = [
  ['view_order', 'Pode ver pedidos', '1'],
  ['change_order', 'Pode mudar pedidos', '1'],
  ['view_product', 'Pode ver produtos', '2'],
  ['change_product', 'Pode mudar produtos', '2'],
  ['add_logentry', 'Pode pesquisar na retaguarda', '3'],
];

export const CORE_SEED: Seed = {
  ...SETTINGS_SEED,
  User: users(),
  Address: addresses(),
  Group: GROUPS.map((name, at) => ({ id: String(at + 1), name, permissions: ['1', '2', '3'] })),
  Permission: RIGHTS.map(([codename, name, content_type], at) => ({
    id: String(at + 1),
    name,
    codename,
    content_type,
  })),
  ContentType: [
    { id: '1', app_label: 'order', model: 'order' },
    { id: '2', app_label: 'product', model: 'product' },
    { id: '3', app_label: 'admin', model: 'logentry' },
  ],
};
