/*
 * Answers postal code lookups and keeps placed orders tied to the place they were made with. An
 * edited address passes `saving`, which clears coordinates that no longer fit, and then `saved`,
 * which gives its former values to orders as an archived copy. Deletion makes the same copy in
 * `removed` and takes the address off carts. Archived copies refuse both edits and deletion.
 */
import type { Call, Entry, Extension, Values, World } from '../extension.ts';
import { placeOf } from '../postal-codes.ts';
import { forbidden, notFound } from '../refusal.ts';
import { ADDRESS_TEXTS } from '../types/core.ts';
import { keepOnly } from '../values.ts';

export const ADDRESSES: Extension = {
  actions: {
    'GET address/:code{[0-9]{8}}/postal_code': (call) => {
      // Nothing is stored here: the record is made up for the answer, with the postal code itself
      // as its id.
      const place = placeOf(call.params.code!);
      if (!place) throw notFound('CEP não encontrado.');
      return call.one('Address', {
        id: call.params.code!,
        street_address_1: place.street ?? '',
        street_address_3: place.district ?? '',
        city: place.city,
        state: place.state,
        postal_code: call.params.code,
      });
    },

    'GET address/:id/geocode': (call) => {
      const address = call.find('Address', call.params.id);
      // `== null` matches both missing and cleared coordinates, while a coordinate of 0 counts as
      // known.
      if (address.latitude == null || address.longitude == null) {
        // Leaves digits only, so '12345-678' is looked up as '12345678'.
        const place = placeOf(String(address.postal_code ?? '').replace(/\D/g, ''));
        if (!place) throw notFound('Endereço não localizado.');
        call.world.change('Address', address.id, { latitude: place.latitude, longitude: place.longitude });
      }
      return call.one('Address', address);
    },
  },

  types: {
    Address: {
      // The copy that an order keeps once the customer changes or deletes their address.
      unlisted: (address) => address.archived === true,
      secret: ['archived'],
      fixed: ['archived'],
      // `before` is undefined for a new address. Coordinates sent along with a move are kept,
      // since only a save without `latitude` clears them.
      saving: (values, before) => {
        refuseArchived(before);
        keepOnly(values, [...ADDRESS_TEXTS, 'user', 'is_default', 'latitude', 'longitude']);
        // The next driver's page has them looked up again.
        if (before?.user && !('latitude' in values) && isElsewhere(values, before))
          Object.assign(values, { latitude: null, longitude: null });
      },
      removing: refuseArchived,
      // Orders get their copy, but carts lose the address, so that none points to a deleted
      // record.
      removed: (address, { world }) => {
        keepForOrders(address, world);
        for (const field of ['shipping_address', 'billing_address'] as const)
          for (const cart of world.with('Cart', field, address.id))
            world.change('Cart', cart.id, { [field]: null });
      },
      // `before` has the values that the orders were placed with, so the copy is made from it.
      // Only a switch to default reaches `makeDefault`; saving an address that already is the
      // default does not.
      saved: (address, call, before) => {
        if (before && hasChanged(before, address)) keepForOrders(before, call.world);
        if (address.is_default !== true || before?.is_default === true) return;
        makeDefault(call, address);
      },
    },
  },
};

/**
 * Only fields in the save are compared: one that is left out counts as unchanged.
 */
const isElsewhere = (values: Values, before: Entry) =>
  ['street_address_1', 'number', 'city', 'state', 'postal_code'].some(
    (field) => field in values && values[field] !== before[field],
  );

/**
 * Coordinates count as a change too; a save that only switches `is_default` makes no copy.
 */
const hasChanged = (before: Entry, now: Entry) =>
  Object.keys(now).some((field) => !NOT_OF_THE_PLACE.includes(field) && now[field] !== before[field]);

/** Fields that may change while the place stays the same. */
const NOT_OF_THE_PLACE = ['is_default', 'updated'];

/** Links placed orders to a copy of their address when the customer changes or deletes it. */
function keepForOrders(address: Entry, world: World): void {
  // An order whose shipping and billing address are the same appears twice, once for each field to
  // relink.
  const placed = [
    ...world
      .with('Order', 'shipping_address', address.id)
      .map(({ id }) => ['Order', id, 'shipping_address'] as const),
    ...world
      .with('Order', 'billing_address', address.id)
      .map(({ id }) => ['Order', id, 'billing_address'] as const),
    ...world
      .with('Transaction', 'billing_address', address.id)
      .map(({ id }) => ['Transaction', id, 'billing_address'] as const),
  ];
  if (!placed.length) return;
  // `id: undefined` overrides the id from the spread, so the copy does not take that of the
  // original. One copy serves all the records in `placed`.
  const copy = world.add('Address', { ...address, id: undefined, archived: true, is_default: false });
  for (const [type, id, field] of placed) world.change(type, id, { [field]: copy.id });
}

function refuseArchived(address: Entry | undefined): void {
  if (address?.archived) throw forbidden('O endereço de um pedido feito não muda mais.');
}

/**
 * Clears the flag on the user's other addresses, so that one default remains, and points both
 * defaults of the user to it. An address without a known user changes nothing.
 */
function makeDefault({ world }: Call, address: Entry): void {
  const user = world.get('User', address.user);
  if (!user) return;
  for (const other of world.with('Address', 'user', user.id))
    if (other.id !== address.id) world.change('Address', other.id, { is_default: false });
  world.change('User', user.id, {
    default_shipping_address: address.id,
    default_billing_address: address.id,
  });
}
