import type { Extension, Values } from '../extension.ts';
import { invalid, notFound } from '../refusal.ts';
import { shippingPrice } from '../shipping.ts';

/**
 * Copies the link in the field `plain` to `storecarriermanual`. The app sets one or the other, depending on the type
 * of the shipping method; the server finds the records of a method only by the latter.
 */
function nameMethodOnce(plain: string) {
  return (values: Values): void => {
    if (values[plain]) values.storecarriermanual = values[plain];
  };
}

const TIME_OF_DAY = /^([01]\d|2[0-3])(:[0-5]\d){1,2}$/;

/** Refuses times that don't exist, such as 93:00: the rule would make no slots. */
function refuseOtherTimes({ time_start, time_end }: Values): void {
  for (const time of [time_start, time_end])
    if (time !== undefined && !TIME_OF_DAY.test(String(time))) throw invalid(`"${time}" não é um horário.`);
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
    BookingRules: {
      saving: (values) => {
        refuseOtherTimes(values);
        nameMethodOnce('shipping_method')(values);
      },
    },
  },
};
