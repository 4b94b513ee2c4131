import type { CartModel, CreditCardModel, PaymentChoice, PaymentMethodModel } from '@qov/plugins/store';

/** The facts about an order that decide which payment methods it allows. */
export interface Purchase {
  total: number;
  quantity: number;
  isPickup: boolean;
}

/** An entry in the list of payment methods, which has one for each saved card. */
export interface PaymentOption {
  value: string;
  method: PaymentMethodModel;
  /** The saved card that is charged. */
  card?: CreditCardModel;
}

/** The chosen payment, with the details that the customer has entered for it. */
export interface PaymentEntry {
  /** The value of an option. */
  value?: string;
  /** The security code of a saved card. */
  code?: string;
  /** The cash that they will pay with, formatted as money. */
  change?: string;
  /** One of the method's extra options, such as the brand of their card. */
  detail?: string;
  /** Whether they have opened the tab for payment in the app, or the one for payment on delivery or pickup. */
  isInApp?: boolean;
}

/** Whether the shop takes this payment for this order. A limit of zero counts as none. */
export function suits(method: PaymentMethodModel, { total, quantity, isPickup }: Purchase): boolean {
  const isWithin = (amount: number, least: Limit, most: Limit) =>
    (!Number(least) || amount >= Number(least)) && (!Number(most) || amount <= Number(most));
  return (
    [isPickup ? 'pickup' : 'delivery', 'delivery_and_pickup'].includes(method.shipping_methods_allowed) &&
    isWithin(total, method.minimum_order_price, method.maximum_order_price) &&
    isWithin(quantity, method.minimum_items_quantity, method.maximum_items_quantity)
  );
}

type Limit = number | string | null | undefined;

export const isOnline = ({ payment_type }: PaymentMethodModel) => payment_type !== 'offline';

/** The customer's cards, with newly added ones first, and then the methods that need no card. */
export function optionsFrom(
  { methods, cards }: { methods: PaymentMethodModel[]; cards: CreditCardModel[] },
  added: CreditCardModel[],
): PaymentOption[] {
  const saved = cards.filter(({ id }) => added.every((card) => card.id !== id));
  const charged = [...added, ...saved].flatMap((card) => {
    const link = card.payment_method;
    const method = methods.find(({ id }) => id === link?.id) ?? (added.includes(card) && link);
    return method ? { value: valueOf(card), method, card } : [];
  });
  const others = methods.filter(({ payment_type }) => payment_type !== 'card');
  return [...charged, ...others.map((method) => ({ value: method.id, method }))];
}

export const valueOf = ({ id, payment_method }: Pick<CreditCardModel, 'id' | 'payment_method'>) =>
  `${payment_method?.id}|${id}`;

/** The time after which the customer has to enter the card's security code again. */
const CODE_LIFETIME_MS = 300 * 60 * 1000;

export const isCodeDue = ({ last_ccv_transaction: last }: CreditCardModel) =>
  !last || last.getTime() < Date.now() - CODE_LIFETIME_MS;

/** The amount that is held on the card above the total until the goods are weighed. */
export const holdFor = (total: number) => Math.max(20, total * 0.1);

/** Formats a typed amount as money. The last two digits are the cents. */
export function asMoney(typed: string): string {
  const digits = typed.replace(/\D/g, '');
  return digits && `R$ ${(Number(digits) / 100).toFixed(2).replace('.', ',')}`;
}

/** The details of the payment that the cart stores for the review and the order. */
export function choiceOf(
  { card }: PaymentOption,
  { extra, change, detail }: { extra: number; change: number; detail?: string },
): PaymentChoice {
  if (detail) return { cc_brand: detail };
  if (change) return { change };
  return {
    ...(extra && { hold_extra: extra }),
    ...(card && {
      creditCard_id: card.id,
      creditCardAlias: card.alias,
      creditCardLast4: card.cc_last_digits,
      creditCardBrand: card.cc_brand ?? undefined,
    }),
  };
}

/** The reverse of `choiceOf`: the payment that the cart holds, as the customer has entered it. */
export function entryOf({ payment_method, payment_method_extra_data }: CartModel): PaymentEntry | undefined {
  if (!payment_method) return undefined;
  const { creditCard_id: id, change, cc_brand: detail } = payment_method_extra_data ?? {};
  return {
    value: id ? valueOf({ id, payment_method }) : payment_method.id,
    change: change ? asMoney(Number(change).toFixed(2)) : undefined,
    detail,
  };
}
