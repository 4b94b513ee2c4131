/** A place in decimal degrees. */
export interface Place {
  lat: number;
  lng: number;
}

/** A place, or nulls if there is no address to look up. */
export type Point = Place | { lat: null; lng: null };

/** Whether there is a place at all: zero stands for an address that could not be found. */
export const isPlaced = (point?: Point | null): point is Place => Boolean(point?.lat && point.lng);

const EARTH_DIAMETER_KM = 12742;
const RADIAN = Math.PI / 180;

function kilometres(from: Point, to: Point): number {
  const [lat1, lng1, lat2, lng2] = [from.lat, from.lng, to.lat, to.lng].map(
    (degrees) => (degrees ?? 0) * RADIAN,
  );
  const a =
    0.5 -
    Math.cos(lat1! - lat2!) / 2 +
    (Math.cos(lat1!) * Math.cos(lat2!) * (1 - Math.cos(lng1! - lng2!))) / 2;
  return EARTH_DIAMETER_KM * Math.asin(Math.sqrt(a));
}

/** The distance in a straight line, as drivers read it: "11.1 Km", "334m". */
export function distance(from?: Point | null, to?: Point | null): string {
  if (!from || !to || (from.lat === to.lat && from.lng === to.lng)) return '0 m';
  return lengthText(kilometres(from, to), 'm');
}

function lengthText(length: number, metres: string): string {
  if (length > 100) return `${length.toFixed(0)} Km`;
  if (length > 10) return `${length.toFixed(1)} Km`;
  if (length > 1) return `${length.toFixed(2)} Km`;
  return (length * 1000).toFixed(0) + metres;
}

/** The distance as the pages show it: "Não disp." when one of the places could not be found. */
export const wayBetween = (from: Point, to: Point): string =>
  isPlaced(from) && isPlaced(to) ? distance(from, to) : 'Não disp.';

/** The distance to each stop from the one before, to the first from the driver; empty until both places are loaded. */
export function legsOf(
  addresses: readonly (string | undefined)[],
  points: ReadonlyMap<string, Point>,
  device?: Point,
): string[] {
  return addresses.map((address, at) => {
    if (!address) return 'Não disp.';
    const before = addresses[at - 1];
    if (at > 0 && !before) return '0 m';
    const [from, to] = [before ? points.get(before) : device, points.get(address)];
    return from && to ? wayBetween(from, to) : '';
  });
}

/** The sum of the distances as the driver reads them, rounded; texts such as "Não disp." count as 0. */
export function totalDistance(legs: readonly string[]): string {
  const metres = legs.map((leg) => {
    const [, number, unit] = /^([\d.]+) ?(Km|m)$/.exec(leg) ?? [];
    return Math.round(Number(number ?? 0) * (unit === 'Km' ? 1000 : 1));
  });
  return lengthText(metres.reduce((sum, one) => sum + one, 0) / 1000, ' m');
}

/** The smallest part of the map that holds all points; undefined if no point has coordinates. */
export function boundsOf(points: readonly Point[]) {
  const placed = points.filter(isPlaced);
  if (!placed.length) return undefined;
  const [lats, lngs] = [placed.map(({ lat }) => lat), placed.map(({ lng }) => lng)];
  return {
    north: Math.max(...lats),
    south: Math.min(...lats),
    east: Math.max(...lngs),
    west: Math.min(...lngs),
  };
}

/** The middle of all points, on which a map of them is centred. */
export function middleOf(points: readonly Point[]): Place {
  const { north, south, east, west } = boundsOf(points) ?? { north: 0, south: 0, east: 0, west: 0 };
  const middle = (one: number, other: number) => Number(((one + other) / 2).toFixed(7));
  return { lat: middle(north, south), lng: middle(east, west) };
}

/** A place on the map, with the id of an address there. */
export type Marker = Place & { id: string };

/** One marker for each place, however many addresses are there. */
export function markersOf(points: ReadonlyMap<string, Point>): Marker[] {
  const markers = new Map<string, Marker>();
  for (const [id, point] of points)
    if (isPlaced(point) && !markers.has(`${point.lat} ${point.lng}`))
      markers.set(`${point.lat} ${point.lng}`, { ...point, id });
  return [...markers.values()];
}
