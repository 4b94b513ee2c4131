/*
 * Builds the demo records of an internet provider: resellers, the places it serves, its sources of
 * coverage data, leads, TV channels and a prize wheel. Small builders fill in the fields that
 * similar records share, and `numbered` gives each list ids from 1. Lists refer to one another by
 * these ids as text, so city '2' in a postal code range is the second city, Barão Geraldo. The map
 * file is the exception: it goes into `Media` with its own id, and the source for Jundiaí takes
 * that id from `MAP_FILE` instead of repeating it.
 */
import type { Seed } from '../../world.ts';
import { MAP_FILE } from './map-file.ts';
import { numbered } from './numbered.ts';

/** A source of coverage data. The name is set here because the form's field for it is disabled. */
const source = (subtype: string, name: string, own: Record<string, unknown>) => ({
  subtype,
  name,
  coverage: 'Fibra',
  is_active: true,
  enable_create_remote_lead: false,
  ...own,
});

const lead = (name: string, mail: string, number: string, coverage: boolean) => ({
  name,
  email: `${mail}@example.org`,
  phone: '(19) 99999-0000',
  address: 'Avenida Francisco Glicério',
  number,
  neighborhood: 'Centro',
  city: 'Campinas',
  state: 'SP',
  postal_code: '13012-000',
  latitude: '-22.9056',
  longitude: '-47.0608',
  coverage,
  reseller: '1',
  extra_data: { plano: '600 Mega', origem: 'site' },
});

/**
 * The wheel given here has to match the one in `AwardedPrizes`: participant '1' plays and wins on
 * wheel '1', participant '2' on wheel '2'. The single turn stays within both wheels' limits, which
 * are 1 and 3.
 */
const player = (name: string, mail: string, wheel_id: string) => ({
  wheel_id,
  name,
  email: `${mail}@example.org`,
  telephone: '(19) 99999-0000',
  document_number: '000.000.000-00',
  turned_qty: '1',
});

/**
 * Some links lead out of this seed: the first reseller's user '16' is the sixteenth entry of
 * `PEOPLE`, the same Marina Duarte with the same `taxvat`, so inserting a person before her would
 * break the link. Within the seed, a prize must be on the `prize_list` of the wheel that awarded
 * it: wheel '2' lists only prize '2', which is what its participant got. The chances of the two
 * prizes, 30 and 70, add up to 100. Many second records hold null or an empty list where the first
 * has a value, so both cases occur in the data.
 */
export const PROVIDER_SEED: Seed = {
  Reseller: numbered([
    {
      name: 'Marina Duarte',
      email: 'marina@example.org',
      taxvat: '57721566401',
      active: true,
      is_employee: false,
      internal_reseller_code: '1',
      user: '16',
      order_count: 37,
      order_goal: 50,
      staff: '1',
      orders: [],
    },
    {
      name: 'Otávio Lima',
      email: null,
      taxvat: '85296374100',
      active: false,
      is_employee: true,
      internal_reseller_code: null,
      user: null,
      order_count: 0,
      order_goal: null,
      staff: null,
      orders: [],
    },
  ]),
  City: numbered([
    {
      name: 'Campinas',
      short_name: 'campinas',
      code: '3509502',
      lat: -22.9056,
      long: -47.0608,
      redirect_url: null,
      is_neighborhood: false,
      neighborhood_name: null,
      state: 'SP',
      integration: '1',
      products: ['826', '827'],
      due_dates: ['1', '2'],
    },
    {
      name: 'Campinas - Barão Geraldo',
      short_name: 'barao-geraldo',
      code: '3509502-BG',
      lat: -22.8184,
      long: -47.0827,
      redirect_url: 'https://barao.example.org',
      is_neighborhood: true,
      neighborhood_name: 'Barão Geraldo',
      state: 'SP',
      integration: null,
      products: ['826'],
      due_dates: ['2'],
    },
  ]),
  PostalCodeRange: numbered([
    { start: '13010-000', end: '13079-999', city: '1' },
    { start: '13083-000', end: '13085-999', city: '2' },
  ]),
  Street: numbered([
    { name: 'Avenida Francisco Glicério', short_name: 'Av. F. Glicério', city: '1' },
    { name: 'Rua Barão de Jaguara', short_name: 'R. B. Jaguara', city: '1' },
  ]),
  NumberRange: numbered([
    { start: '1', end: '999', street: '1' },
    { start: '1500', end: '1899', street: '1' },
  ]),
  Condo: numbered([
    { name: 'Residencial das Paineiras', city: '2', products: ['826'] },
    { name: 'Edifício Itatiaia', city: '1', products: ['826', '827'] },
  ]),
  DueDate: numbered([
    { day: 10, extra_data: { desconto: '5%' }, internal_due_date_code: '1' },
    { day: 25, extra_data: null, internal_due_date_code: null },
  ]),
  Media: [MAP_FILE],
  Coverage: numbered([
    source('Ozmap', 'Rede de Campinas', {
      url: 'https://ozmap.example.org',
      username: 'rede',
      password: 'ozmap-demo',
      api_key: 'chave-demo',
    }),
    source('Ozmap', 'Rede de Valinhos', { url: 'https://ozmap-valinhos.example.org', is_active: false }),
    source('Kmz', 'Rede de Jundiaí', { kmz_file: MAP_FILE.id }),
    source('Kmz', 'Rede de Vinhedo', { kmz_file: null, is_active: false }),
    source('InMaps', 'Rede de Sumaré', { endpoint: 'https://inmaps.example.org', token: 'inmaps-demo' }),
    source('InMaps', 'Rede de Paulínia', {
      endpoint: 'https://inmaps-paulinia.example.org',
      token: 'inmaps-demo',
      enable_create_remote_lead: true,
    }),
  ]),
  Entidade: numbered([
    { name: 'Ponto adicional', value: '29,90', icon: 'wifi', extra_html: '<small>por mês</small>' },
    { name: 'Telefone fixo', value: '19,90', icon: 'call', extra_html: null },
  ]),
  Lead: numbered([
    lead('Helena Martins', 'helena', '1251', true),
    lead('Caio Ferreira', 'caio', '4020', false),
  ]),
  PageRedirect: numbered([
    { default_page: '3', redirect_page: '4', cities: ['1', '2'] },
    { default_page: '5', redirect_page: '6', cities: ['2'] },
  ]),
  Channel: numbered([
    {
      name: 'Goiaba Esportes',
      logo: '/media/logo.svg',
      number: 570,
      position: 1,
      is_hd: true,
      is_audio: false,
      products: ['826'],
      types: ['1'],
      groups: ['1', '2'],
    },
    {
      name: 'Rádio Serra Azul',
      logo: null,
      number: 901,
      position: null,
      is_hd: false,
      is_audio: true,
      products: [],
      types: ['2'],
      groups: [],
    },
  ]),
  ChannelType: numbered([{ name: 'Esportes' }, { name: 'Música' }]),
  ChannelGroup: numbered([{ name: 'Plano Família' }, { name: 'Plano Completo' }]),
  Wheel: numbered([
    {
      name: 'Roleta de aniversário',
      max_turns: '1',
      admin_email: 'ofertas@example.org',
      prize_list: ['1', '2'],
    },
    { name: 'Roleta de Natal', max_turns: '3', admin_email: 'ofertas@example.org', prize_list: ['2'] },
  ]),
  Prize: numbered([
    {
      name: 'Desconto de boas-vindas',
      text: '10% OFF',
      win_chance: 30,
      text_color: '#ffffff',
      background_color: '#c8385a',
      is_blank: false,
      base_rule: '1',
    },
    {
      name: 'Não foi dessa vez',
      text: 'Tente de novo',
      win_chance: 70,
      text_color: '#17221c',
      background_color: '#ffe28a',
      is_blank: true,
      base_rule: null,
    },
  ]),
  Participant: numbered([player('Helena Martins', 'helena', '1'), player('Caio Ferreira', 'caio', '2')]),
  AwardedPrizes: numbered([
    { participant: '1', wheel: '1', prize: '1', coupon: '1' },
    { participant: '2', wheel: '2', prize: '2', coupon: null },
  ]),
  Purchase: numbered([
    {
      name: 'Casa conectada',
      min_value: '99,90',
      products: ['826', '827'],
      extra_html: '<strong>Instalação grátis</strong>',
    },
    { name: 'Home office', min_value: '149,90', products: [], extra_html: null },
  ]),
};
