/*
 * Holds the settings of the shop and describes the back office form that edits some of them. The
 * values and the form are kept apart and joined by id when the seed is built: a form group names
 * the settings record it belongs to and carries that record's value. Settings without a group,
 * such as those for analytics, are stored but get no form.
 */
import type { Row, Seed } from '../world.ts';

/**
 * The slides of the welcome tour, in order. They are stored as one JSON string in
 * `custom_onboarding`, so a reader has to parse that setting before use.
 */
const WELCOME = [
  {
    image: '/media/welcome-1.svg',
    title: 'A feira na sua mão',
    body: 'Frutas, verduras e tudo para a casa, escolhidos por quem entende.',
  },
  {
    image: '/media/welcome-2.svg',
    title: 'Do seu jeito',
    body: 'Receba em casa no horário que preferir ou retire na loja.',
  },
  {
    image: '/media/welcome-3.svg',
    title: 'Economize toda semana',
    body: 'Ofertas novas todos os dias e preços só para quem é do clube.',
  },
];

/**
 * The type `StoreSettings` is derived from this object, so adding, removing or retyping a key
 * changes that type as well. According to the form's labels, a `max_price_value` of 0 means no
 * maximum, and `variable_tag_precision` divides the weight on a scale's label: 1250 on the label
 * stands for 1.25. It matters only while `variable_tag_type` is 'w' for weight, not 'p' for price.
 * The last two entries are paths of static pages and must follow their slugs.
 */
const STORE_SETTINGS = {
  app_version: '1.0.0',
  staff_app_version: '1.0.0',
  app_url_android: '',
  app_url_ios: '',
  collector_groups: '1',
  packing_groups: '2',
  delivery_groups: '3',
  pickup_groups: '4',
  packing_location: 'app',
  allow_pick_collect: true,
  allow_pick_packing: true,
  allow_pick_deliver: true,
  allow_order_changes: true,
  force_barcode_scan: false,
  variable_tag_type: 'w',
  variable_tag_spacer: '1',
  variable_tag_precision: 1000,
  picture_mandatory: false,
  minimum_stock_to_sell: 0,
  min_price_value: 30,
  max_price_value: 0,
  placeholder_img_url: '/media/placeholder.svg',
  listing_layout: '2-col-card',
  block_post_code: false,
  no_delivery_msg: 'Ainda não entregamos nesse endereço. Que tal retirar na loja?',
  no_pickup_msg: 'Essa loja não tem retirada no momento.',
  new_warehouse_msg: 'Outra loja atende esse endereço. Deseja trocar de loja?',
  warehouse_change_msg: 'Ao trocar de loja, preços, promoções e disponibilidade podem mudar.',
  legal_disclaimer: 'Produtos vendidos por peso podem variar um pouco. Você paga só o que receber.',
  inventory_disclaimer: 'Alguns itens não estão disponíveis na quantidade escolhida.',
  origin_app: '1',
  default_gateway: '2',
  company_registration: true,
  privacy_police_url: '/privacidade',
  app_rules_url: '/regras',
};

/** The shop's settings; tests also set for how many minutes a cart keeps its slot. */
export type StoreSettings = typeof STORE_SETTINGS & { booking_minutes: number };

/** The groups of settings that the app reads at its start; each group is one record. */
const SETTINGS: Row[] = [
  {
    id: 'store_manager_config',
    slug: 'store_manager_config',
    value: STORE_SETTINGS,
  },
  {
    id: 'cms_core',
    slug: 'cms_core',
    value: {
      site_title: 'Goiaba Supermercados',
      site_title_separator: '|',
      site_title_placeholder: '${title} ${title_separator} ${site_title}',
      favicon: '/media/logo.svg',
      default_logo: '/media/logo.svg',
      default_logo_dark: '/media/logo-dark.svg',
      default_logo_large: '/media/logo-large.svg',
      default_logo_dark_large: '/media/logo-dark-large.svg',
      google_maps_api_key: '',
      custom_onboarding: JSON.stringify(WELCOME),
    },
  },
  // No tracker is set up: the presence of a key alone would start one.
  { id: 'analytics_core', slug: 'analytics_core', value: { disable_firebase: true } },
];

/** The back office's form for settings. Settings without an input can be changed only in this file. */
const GROUPS: { of: string; title: string; inputs: Partial<Row>[] }[] = [
  {
    of: 'store_manager_config',
    title: 'Loja',
    inputs: [
      { id: 'min_price_value', label: 'Valor mínimo do pedido', input_type: 'number' },
      { id: 'max_price_value', label: 'Valor máximo do pedido (0 para nenhum)', input_type: 'number' },
      {
        id: 'variable_tag_type',
        label: 'O que a etiqueta da balança traz',
        field_type: 'select',
        options: [
          { id: 'w', name: 'Peso' },
          { id: 'p', name: 'Preço' },
        ],
      },
      {
        id: 'variable_tag_precision',
        label: 'Divisor do peso na etiqueta',
        input_type: 'number',
        conditional: { '==': [{ var: 'variable_tag_type' }, 'w'] },
      },
      { id: 'no_delivery_msg', label: 'Aviso quando não há entrega', field_type: 'textArea' },
    ],
  },
  {
    of: 'cms_core',
    title: 'Aparência',
    inputs: [
      { id: 'site_title', label: 'Nome da loja' },
      { id: 'default_logo', label: 'Endereço do logotipo' },
    ],
  },
];

/**
 * Each group looks up its settings record by `of`; a group that names no record would throw here,
 * while the module loads. The group lists its inputs by id, and the inputs point back through
 * `core_config` and `group`. An input's id is the bare key of the setting, and the inputs of all
 * groups share one table, so a key may appear in only one group. `order` starts at 0 again in each
 * group. The input is spread last, so 'select' or 'textArea' replaces the default 'text'.
 */
export const SETTINGS_SEED: Seed = {
  CoreConfig: SETTINGS.map((settings) => ({ ...settings, core_website: '1' })),
  CoreConfigGroup: GROUPS.map(({ of, title, inputs }, order) => ({
    id: of,
    title,
    order,
    secure: false,
    value: SETTINGS.find(({ id }) => id === of)!.value,
    core_config_input: inputs.map(({ id }) => id),
  })),
  CoreConfigInput: GROUPS.flatMap(({ of, inputs }) =>
    inputs.map((input, order) => ({
      id: input.id!,
      core_config: of,
      group: of,
      order,
      field_type: 'text',
      wrapper_class: 'col-6',
      disabled: false,
      ...input,
    })),
  ),
  CoreWebsite: [{ id: '1', protocol: 'https', domain: 'loja.example.org', code: 'loja' }],
};
