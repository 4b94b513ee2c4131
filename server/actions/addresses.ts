import type { Call, Entry, Extension } from '../extension.ts';
import { placeOf } from '../postal-codes.ts';
import { notFound } from '../refusal.ts';

export const ADDRESSES: Extension = {
  actions: {
    'GET address/:code{[0-9]{8}}/postal_code': (call) => {
      const place = placeOf(call.params['code']!);
      if (!place) throw notFound('CEP não encontrado.');
      return call.one('Address', {
        id: call.params['code']!,
        street_address_1: place.street ?? '',
        street_address_3: place.district ?? '',
        city: place.city,
        state: place.state,
        postal_code: call.params['code'],
      });
    },

    'GET address/:id/geocode': (call) => {
      call.needStaff();
      const address = call.find('Address', call.params['id']);
      if (address['latitude'] == null || address['longitude'] == null) {
        const place = placeOf(String(address['postal_code'] ?? '').replace(/\D/g, ''));
        if (!place) throw notFound('Endereço não localizado.');
        call.world.change('Address', address.id, { latitude: place.latitude, longitude: place.longitude });
      }
      return call.one('Address', address);
    },
  },

  types: {
    Address: {
      owner: 'user',
      rights: {
        list: 'owner or staff',
        // A store's address belongs to nobody and is there for all.
        read: (address, call) => !address['user'] || address['user'] === call.user?.id || call.staff,
        create: 'signed in',
        change: 'owner or staff',
        remove: 'owner or staff',
      },
      // The copy that an order keeps: the customer may change or delete his own one.
      unlisted: (address) => address['archived'] === true,
      secret: ['archived'],
      fixed: ['archived'],
      saved: (address, call, before) => {
        if (address['is_default'] !== true || before?.['is_default'] === true) return;
        makeDefault(call, address);
      },
    },
  },
};

function makeDefault({ world }: Call, address: Entry): void {
  const user = world.get('User', address['user']);
  if (!user) return;
  for (const other of world.with('Address', 'user', user.id))
    if (other.id !== address.id) world.change('Address', other.id, { is_default: false });
  world.change('User', user.id, {
    default_shipping_address: address.id,
    default_billing_address: address.id,
  });
}
