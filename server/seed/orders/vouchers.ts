/*
 * Builds the seed records for the cart vouchers, two inactive catalogue rules and one cart term.
 * Each entry of the short rule list is spread over a full set of defaults, so it states only what
 * differs. The dates that are set count from the clock when the module loads, so a running voucher
 * is still running and an expired one still expired whenever the server starts.
 */
import type { Row, Seed } from '../../world.ts';

/**
 * An ISO timestamp `ahead` days from the moment of the call, negative for the past: `day(-30)`
 * lies 30 times 24 hours back.
 */
const day = (ahead: number) => new Date(Date.now() + ahead * 24 * 60 * 60 * 1000).toISOString();

/**
 * Between them the rules cover different outcomes: BEMVINDO has no conditions, FEIRA15 needs a
 * subtotal of at least 150, CAFE20 applies to one brand, VERAO ended 30 days ago although it is
 * active, and PRIMEIROS has used 50 of its 50 redemptions.
 */
const RULES: Partial<Row>[] = [
  { voucher: 'BEMVINDO', name: '10% de boas-vindas', rule_type: 'percentage', value: '10' },
  {
    voucher: 'FEIRA15',
    name: 'R$ 15 na feira do mês',
    rule_type: 'fixed',
    value: '15',
    conditions: { AND: [{ '>=': [{ var: 'Cart.subtotal' }, 150] }] },
  },
  {
    voucher: 'CAFE20',
    name: '20% nos cafés Vô Nico',
    rule_type: 'percentage',
    value: '20',
    item_conditions: { AND: [{ '==': [{ var: 'Product.brand' }, 'Vô Nico'] }] },
  },
  { voucher: 'VERAO', name: 'Festa de verão', rule_type: 'percentage', value: '30', end: day(-30) },
  {
    voucher: 'PRIMEIROS',
    name: 'Só para os primeiros',
    rule_type: 'fixed',
    value: '20',
    usage_limit: '50',
    used: 50,
  },
];

/**
 * The rule is spread last so that its own `end`, `used` or conditions win over the defaults. Ids
 * follow the order of the list from 1, so a rule inserted in the middle shifts the ids after it.
 */
export const VOUCHER_RECORDS: Seed = {
  CartRule: RULES.map((rule, at) => ({
    id: String(at + 1),
    require_voucher: true,
    usage_limit: '0',
    used: 0,
    start: day(-60),
    end: null,
    apply_once_per_order: true,
    is_active: true,
    monthly_period_availability: 0,
    priority: 0,
    apply_to_shipping: false,
    pack_factor: 0,
    skip_x_occurrences: 0,
    conditions: {},
    item_conditions: {},
    notes: '',
    ...rule,
  })),
  // Inactive: the server computes prices from the entered ones, without these rules.
  CatalogRules: [
    {
      id: '1',
      name: 'Semana do café',
      rule_type: 'percentage',
      value: '15',
      start: day(-40),
      end: day(-33),
      is_active: false,
      conditions: {
        AND: [
          { '==': [{ var: 'Product.brand' }, 'Vô Nico'] },
          {
            OR: [
              { '>': [{ var: 'Product.pricing_list' }, 20] },
              { '==': [{ var: 'Warehouse.name' }, 'Loja Estação'] },
            ],
          },
        ],
      },
    },
    {
      id: '2',
      name: 'Aniversário da loja',
      rule_type: 'fixed',
      value: '5',
      start: null,
      end: null,
      is_active: false,
      conditions: {},
    },
  ],
  CartTerm: [
    {
      id: '1',
      all_carts: false,
      enabled: false,
      position: 0,
      content: '<p>Bebidas alcoólicas só para maiores de 18 anos, com documento na entrega.</p>',
      products: ['631', '632', '633'],
    },
  ],
};
