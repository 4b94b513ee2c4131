/*
 * Builds the seed records around payment: methods, PIX integrations, icons, saved cards, and the
 * origins and banks of orders. Short lists hold what differs, and PAYMENT_RECORDS lays them over
 * common defaults. Ids come from list positions, and other records refer to them as plain strings,
 * so new methods and integrations belong at the end of their lists.
 */
import { BANKS } from '../../actions/payment.ts';
import type { Row, Seed } from '../../world.ts';
import { pictureRecord } from '../picture.ts';

const MINUTE = 60 * 1000;
/**
 * Counts back from the moment the module loads, not from when a record is read: `ago(301)` is five
 * hours and one minute before the start.
 */
const ago = (minutes: number) => new Date(Date.now() - minutes * MINUTE).toISOString();

/**
 * Used by both methods that take a card in person. The brands that `history.ts` stores for orders
 * with methods 4 and 5, Elo and Visa, are in this list.
 */
const BRANDS = 'Visa, Mastercard, Elo, Hipercard';

/** The PIX integrations, each with what its kind of form requires. */
const PIX_INTEGRATIONS: Partial<Row>[] = [
  {
    subtype: 'OfflinePix',
    is_active: true,
    alias: 'Conta da loja',
    send_email: true,
    email: 'pix@example.org',
    template_mail: '1',
  },
  {
    subtype: 'SantanderPix',
    alias: 'Conta em Campinas',
    consumer_key: 'santander-demo',
    consumer_secret: 'segredo-demo',
  },
  {
    subtype: 'BancoDoBrasilPix',
    alias: 'Conta em Santos',
    application_key: 'bb-demo',
    client_id: 'goiaba-demo',
    client_secret: 'segredo-demo',
  },
];

/**
 * The order fixes the media ids: `pix` is 601 and `bill` 606. `as const` keeps the names as
 * literal types, so a misspelled icon fails the type check instead of yielding 600, the result of
 * an index of -1.
 */
const ICONS = ['pix', 'card', 'cash', 'machine', 'ticket', 'bill'] as const;
const iconId = (name: (typeof ICONS)[number]) => String(601 + ICONS.indexOf(name));

/** The setting `default_gateway` refers to the card method by its id, 2. */
const METHODS: Partial<Row>[] = [
  {
    subtype: 'PaymentPix',
    display_name: 'PIX',
    icon: iconId('pix'),
    payment_type: 'wire',
    note: 'Você recebe o código por e-mail.',
    pix_integration: '1',
  },
  {
    subtype: 'PaymentErede',
    display_name: 'Cartão de crédito',
    icon: iconId('card'),
    payment_type: 'card',
    environment: 'sandbox',
    zd_enabled: false,
    token: '',
    pv: '',
  },
  { display_name: 'Dinheiro', icon: iconId('cash'), offline_payment_type: 'cash', maximum_order_price: 500 },
  {
    display_name: 'Cartão na entrega',
    icon: iconId('machine'),
    offline_payment_type: 'card',
    extra_options: BRANDS,
    shipping_methods_allowed: 'delivery',
    note: 'O entregador leva a maquininha.',
  },
  {
    display_name: 'Cartão no balcão',
    icon: iconId('machine'),
    offline_payment_type: 'card',
    extra_options: BRANDS,
    shipping_methods_allowed: 'pickup',
  },
  {
    subtype: 'PaymentMethod',
    display_name: 'Boleto',
    icon: iconId('bill'),
    payment_type: 'ticket',
    minimum_order_price: 200,
    note: 'O pedido é separado depois da compensação.',
  },
  { display_name: 'Vale-alimentação', icon: iconId('ticket'), offline_payment_type: 'card', enabled: false },
];

/**
 * Common to the saved cards, which all belong to method 2, the credit card. The expiry year moves
 * with the clock, so the cards are still valid whenever the server starts.
 */
const SAVED = {
  payment_method: '2',
  one_time_use: 0,
  cc_exp_month: 8,
  cc_exp_year: new Date().getFullYear() + 3,
};

/**
 * The spread at the end of each mapping lets an entry override the defaults. Cash, the third
 * method, gets id 3, stays `offline` and `manual`, and replaces the open maximum of null with 500.
 * Only the first PIX integration sets `is_active`, so the others stay inactive; each one's `bank`
 * is looked up in BANKS by its subtype. A method inserted further up would shift the ids used by
 * the saved cards, by `pix_integration`'s counterpart in the orders and by the lists in
 * `history.ts`.
 */
export const PAYMENT_RECORDS: Seed = {
  PaymentMethod: METHODS.map((method, at) => ({
    id: String(at + 1),
    subtype: 'PaymentOffline',
    enabled: true,
    gateway: 'manual',
    payment_type: 'offline',
    shipping_methods_allowed: 'delivery_and_pickup',
    minimum_order_price: 0,
    maximum_order_price: null,
    minimum_items_quantity: 0,
    maximum_items_quantity: null,
    note: null,
    extra_options: null,
    notes: '',
    warehouse: ['1', '2', '3'],
    ...method,
  })),
  IntegrationPix: PIX_INTEGRATIONS.map((integration, at) => ({
    id: String(at + 1),
    is_active: false,
    bank: BANKS[String(integration.subtype)],
    pix_key: 'pix@example.org',
    merchant_name: 'Goiaba Supermercados',
    merchant_city: 'São Paulo',
    merchant_postal_code: '04048060',
    environment: 'sandbox',
    base_description: 'Pedido',
    ...integration,
  })),
  Media: ICONS.map((name) => pictureRecord(iconId(name), `payment-${name}.svg`)),
  Email: [
    {
      id: '1',
      code: 'pix-copia',
      subject: 'PIX do pedido {{ order.order_num }}',
      email_from: 'loja@example.org',
      content: '<p>Segue a cópia do código PIX.</p>',
    },
  ],
  CreditCard: [
    {
      id: '1',
      user: '2',
      billing_address: '102',
      alias: 'Cartão do dia a dia',
      cc_last_digits: '4242',
      cc_brand: 'visa',
      cc_name: 'ANA C SILVA',
      last_ccv_transaction: ago(5),
    },
    // The security code was confirmed too long ago: the app asks for it again.
    {
      id: '2',
      user: '2',
      billing_address: '102',
      alias: 'Cartão reserva',
      cc_last_digits: '5100',
      cc_brand: 'mastercard',
      cc_name: 'ANA C SILVA',
      last_ccv_transaction: ago(301),
    },
    {
      id: '3',
      user: '11',
      billing_address: '111',
      alias: 'Cartão da padaria',
      cc_last_digits: '0005',
      cc_brand: 'amex',
      cc_name: 'ESTRELA DOURADA',
      last_ccv_transaction: ago(5),
    },
  ].map((card) => ({ ...SAVED, ...card })),
  Origin: [
    { id: '1', name: 'App', code: 'app', position: '10', is_active: true },
    { id: '2', name: 'Balcão', code: 'balcao', position: '1', is_active: true },
  ],
  Bank: [
    { id: '1', code: 1, name: 'Banco do Brasil', extra_data: {} },
    { id: '2', code: 33, name: 'Santander', extra_data: {} },
  ],
};
