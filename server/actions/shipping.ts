import type { Extension, TypeRules } from '../extension.ts';
import { notFound } from '../refusal.ts';
import { shippingPrice } from '../shipping.ts';

/**
 * Copies the link in the field `plain` to `storecarriermanual`. The app sets one or the other, depending on the type
 * of the shipping method; the server finds the records of a method only by the latter.
 */
function nameMethodOnce(plain: string): TypeRules['saving'] {
  return (values) => {
    if (values[plain]) values.storecarriermanual = values[plain];
  };
}

/** The ways in which orders reach their customers. */
export const SHIPPING: Extension = {
  actions: {
    'GET store/shipping-method/:code/postal_code_availability': (call) => {
      const { world, params } = call;
      const method = world
        .with('ShippingMethod', 'method_type', 'delivery')
        .find((one) => one.enabled && shippingPrice(one, params.code, 0, world) !== undefined);
      if (!method) throw notFound('Não entregamos nesse CEP.');
      return call.one('ShippingMethod', method);
    },
  },
  types: {
    StorePostalCodeRange: { saving: nameMethodOnce('shippingmethod') },
    BookingRules: { saving: nameMethodOnce('shipping_method') },
  },
};
