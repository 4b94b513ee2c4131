import type { Call, Entry, Extension } from '../extension.ts';
import { placeOf } from '../postal-codes.ts';
import { invalid } from '../refusal.ts';

interface Point {
  latitude: number;
  longitude: number;
}

/** Which stores there are, and which of them serve a place. */
export const STORES: Extension = {
  actions: {
    'GET store/warehouse/all': (call) => {
      const open = call.world.with('Warehouse', 'is_active', true);
      return call.plain({
        data: open.map(({ id }) => ({ warehouse: { id }, type: ['delivery', 'pickup'] })),
      });
    },

    'GET store/warehouse/:code/available_zip': (call) => {
      const place = placeOf(call.params.code!.replace(/\D/g, ''));
      return call.plain({ data: place ? serving(place, call) : [] });
    },

    // Written "-23,5505;-46,6333".
    'GET store/warehouse/:at/available_geo': (call) => {
      const [latitude, longitude] = call.params.at!.split(';').map((part) => Number(part.replace(',', '.')));
      if (!Number.isFinite(latitude) || !Number.isFinite(longitude)) throw invalid('Localização inválida.');
      return call.plain({ data: serving({ latitude: latitude!, longitude: longitude! }, call) });
    },
  },
};

/** The stores that deliver to a place or are near enough to fetch from, nearest first. */
function serving(place: Point, { world }: Call) {
  return world
    .with('Warehouse', 'is_active', true)
    .map((store) => {
      const distance = kilometresBetween(place, world.get('Address', store.address));
      const { delivery_km, pickup_km } = store.extra_data as Record<string, number>;
      const type = [distance <= delivery_km! && 'delivery', distance <= pickup_km! && 'pickup'].filter(
        Boolean,
      );
      return { warehouse: { id: store.id }, distance, type };
    })
    .filter(({ type }) => type.length)
    .sort((one, other) => one.distance - other.distance);
}

/** In a straight line; infinite if the other place has no coordinates. */
function kilometresBetween(one: Point, other: Entry | undefined): number {
  if (other?.latitude == null || other.longitude == null) return Infinity;
  const radians = (degrees: number) => (degrees * Math.PI) / 180;
  const [from, to] = [radians(one.latitude), radians(Number(other.latitude))];
  const halfHeight = Math.sin((to - from) / 2);
  const halfWidth = Math.sin(radians(Number(other.longitude) - one.longitude) / 2);
  const arc = halfHeight ** 2 + Math.cos(from) * Math.cos(to) * halfWidth ** 2;
  return 2 * 6371 * Math.asin(Math.sqrt(arc));
}
