import type { Entry, World } from './world.ts';

/** The amounts of a cart that shipping methods have limits for. */
export interface Load {
  subtotal: number;
  total_quantity: number;
  /** Kilograms. */
  weight: number;
}

/**
 * The price of a shipping method; undefined if it does not deliver to the postal code, or not that much weight.
 * Before the customer has chosen an address there is no postal code, and the first range gives the price.
 */
export function shippingPrice(
  method: Entry,
  postalCode: string | undefined,
  weight: number,
  world: World,
): number | undefined {
  const { fixed_price: fixed } = method;
  const isFixed = fixed !== null && fixed !== undefined && fixed !== '';
  if (method.method_type === 'pickup') return Number(fixed) || 0;
  const code = Number(postalCode?.replace(/\D/g, ''));
  const grams = Math.round(weight * 1000);
  const row = world.with('StorePostalCodeRange', 'storecarriermanual', method.id).find((range) => {
    const isThere =
      postalCode === undefined ||
      (Number(range.postal_code_start) <= code && code <= Number(range.postal_code_end));
    const isHeavy = grams > (Number(range.weight_end) || Infinity) || grams < Number(range.weight_start ?? 0);
    return isThere && (isFixed || !isHeavy);
  });
  return row && Number(isFixed ? fixed : row.price);
}

/**
 * Whether the customer of a cart or an order comes to the store for it. If the shop has deleted the method, the address
 * tells: that of a store has no user.
 */
export function isPickup({ shipping_method, shipping_address }: Entry, world: World): boolean {
  const method = world.get('ShippingMethod', shipping_method);
  const address = world.get('Address', shipping_address);
  return method ? method.method_type === 'pickup' : Boolean(address && !address.user);
}

/** The delivery and pickup methods of a store for a cart, each with its price and the limits that the cart breaks. */
export function offeredMethods(store: unknown, postalCode: string | undefined, load: Load, world: World) {
  return world
    .all('ShippingMethod')
    .filter((method) => method.enabled && (method.warehouse as unknown[]).includes(store))
    .flatMap((method) => {
      const price = shippingPrice(method, postalCode, load.weight, world);
      if (price === undefined) return [];
      const { id, name, description, method_type: type } = method;
      const limits = brokenLimits(method, load);
      return { id, type, name, description, price, ...(limits && { disable_reasons: limits }) };
    });
}

/** The limits of a shipping or payment method that a cart breaks, each with its value. */
export function brokenLimits(method: Entry, { subtotal, total_quantity, weight }: Load) {
  const amounts = { order_price: subtotal, items_quantity: total_quantity, order_weight: weight };
  const broken = Object.entries(amounts).flatMap(([what, amount]): [string, number][] => {
    const least = Number(method[`minimum_${what}`]) || 0;
    const most = Number(method[`maximum_${what}`]) || Infinity;
    if (amount < least) return [[`minimum_${what}`, least]];
    return amount > most ? [[`maximum_${what}`, most]] : [];
  });
  return broken.length ? Object.fromEntries(broken) : undefined;
}
