import type { Extension } from '../extension.ts';
import { invalid } from '../refusal.ts';
import { keepOnly } from '../values.ts';

/** Customers' cards, transactions and PIX integrations. */
export const PAYMENT: Extension = {
  actions: {
    // Saving checks the security code, so the card counts as confirmed now, even if `save` finds it stored already.
    'POST store/credit-card': (call) => {
      const { id } = call.save('CreditCard', call.sent('CreditCard'));
      return call.one('CreditCard', call.world.change('CreditCard', id, confirmedNow()), 201);
    },
    // The id of the card comes in the body, not in the path.
    'PATCH store/credit-card/ccv_check': (call) => {
      const { cc_ccv: code } = call.sent('CreditCard');
      const { id } = (call.body as { data: { id?: unknown } }).data;
      const card = call.find('CreditCard', id);
      if (!isCode(code, card.cc_brand)) throw invalid('Código de segurança inválido.');
      return call.one('CreditCard', call.world.change('CreditCard', card.id, confirmedNow()));
    },
  },

  types: {
    IntegrationPix: {
      fixed: ['bank'],
      saving: (values, before) => {
        if (!before) values.bank = BANKS[String(values.subtype)] ?? '';
      },
    },
    CreditCard: {
      secret: ['cc_hash', 'recaptcha'],
      fixed: ['cc_brand', 'cc_last_digits', 'last_ccv_transaction'],
      computed: {
        pm_id: (card) => card.payment_method,
        pm_display_name: ({ payment_method }, { world }) =>
          world.get('PaymentMethod', payment_method)?.display_name ?? '',
      },
      saving: (values, before) => {
        const { cc_number: number, cc_ccv: code } = values;
        // All other fields are dropped: they might hold the card's number or code under another name.
        keepOnly(values, before ? EDITABLE_FIELDS : [...EDITABLE_FIELDS, ...NEW_CARD_FIELDS]);
        if (before) return;
        const digits = String(number ?? '').replace(/\D/g, '');
        const cc_brand = brandOf(digits);
        if (!isCardNumber(digits)) throw invalid('Número de cartão inválido.');
        if (!isCode(code, cc_brand)) throw invalid('Código de segurança inválido.');
        Object.assign(values, {
          cc_brand,
          cc_last_digits: digits.slice(-4),
          cc_exp_month: Number(values.cc_exp_month),
          cc_exp_year: Number(values.cc_exp_year),
          one_time_use: Number(values.one_time_use ?? 0),
        });
      },
    },
    Transaction: { secret: ['token', 'gateway_response'] },
  },
};

const EDITABLE_FIELDS = ['user', 'alias', 'billing_address', 'one_time_use'];
const NEW_CARD_FIELDS = ['cc_name', 'cc_exp_month', 'cc_exp_year', 'taxvat', 'payment_method'];

/** Names of banks, by the subtype of their PIX integration. */
export const BANKS: Record<string, string> = {
  OfflinePix: 'Offline',
  SantanderPix: 'Santander',
  BancoDoBrasilPix: 'Banco do Brasil',
};

const confirmedNow = () => ({ last_ccv_transaction: new Date().toISOString() });

/** Security codes are not stored, so any of the right length passes; "000" stands for a wrong one in demos. */
const isCode = (code: unknown, brand: unknown) =>
  (brand === 'amex' ? /^\d{4}$/ : /^\d{3}$/).test(String(code)) && Number(code) > 0;

/** Checks the length and the check digit (Luhn algorithm). */
function isCardNumber(digits: string): boolean {
  const sum = [...digits].reverse().reduce((total, digit, at) => {
    const value = Number(digit) * (at % 2 ? 2 : 1);
    return total + (value > 9 ? value - 9 : value);
  }, 0);
  return /^\d{13,19}$/.test(digits) && sum % 10 === 0;
}

/** Card brands by first digits. The first match wins, so narrow ranges come before the wider ones around them. */
const BRANDS: [brand: string, begins: RegExp][] = [
  ['elo', /^(4011|4312|4389|4514|4576|5041|5066|5067|509|6277|6362|6363|650|6516|6550)/],
  ['hipercard', /^(6062|3841)/],
  ['amex', /^3[47]/],
  ['dinersclub', /^3(0[0-5]|[68])/],
  ['jcb', /^35/],
  ['discover', /^(6011|64[4-9]|65)/],
  ['visa', /^4/],
  ['mastercard', /^(5[1-5]|2[2-7])/],
  ['maestro', /^(5[06-9]|6)/],
];

const brandOf = (digits: string) => BRANDS.find(([, begins]) => begins.test(digits))?.[0] ?? null;
