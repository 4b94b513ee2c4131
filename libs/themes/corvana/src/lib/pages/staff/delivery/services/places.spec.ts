/*
 * Checks the pure helpers for distances, map points and stop order with tables of inputs and
 * expected texts, without Angular or a server. The distance, leg and map centre cases share one
 * start point, and the leg and marker cases share one map of points.
 */
import { distance, legsOf, markersOf, middleOf, totalDistance, type Point } from './places';
import { dotOf, inRouteOrder, isArranged } from './stops';

const HERE = { lat: -10, lng: -50 };

// A hundredth of a degree north is 1.11 Km but east only 1.10, because the cosine of the latitude
// shortens it.
it.each([
  [-10.01, -50, '1.11 Km'],
  [-10.003, -50, '334m'],
  [-10.1, -50, '11.1 Km'],
  [-11, -50, '111 Km'],
  [-10, -49.99, '1.10 Km'],
  [-10, -50, '0 m'],
])('calls the way to %s, %s "%s"', (lat, lng, text) => expect(distance(HERE, { lat, lng })).toBe(text));

it('knows no way to nowhere', () => expect(distance(HERE, undefined)).toBe('0 m'));

const POINTS = new Map<string, Point>([
  ['near', { lat: -10.003, lng: -50 }],
  ['far', { lat: -10.1, lng: -50 }],
  ['same', { lat: -10.1, lng: -50 }],
  ['lost', { lat: 0, lng: 0 }],
]);

// An id missing from the map, like 'late', counts as still loading and gives an empty text,
// whereas zeros give "Não disp.".
it.each([
  { stops: ['near', 'far', 'same'], legs: ['334m', '10.8 Km', '0 m'] },
  { stops: ['far', undefined, 'near'], legs: ['11.1 Km', 'Não disp.', '0 m'] },
  { stops: ['lost', 'far', 'late'], legs: ['Não disp.', 'Não disp.', ''] },
])('measures the way over $stops', ({ stops, legs }) => expect(legsOf(stops, POINTS, HERE)).toEqual(legs));

it('marks each place once, and none that could not be found', () =>
  expect(markersOf(POINTS).map(({ id }) => id)).toEqual(['near', 'far']));

// Limits are exclusive: 99600 + 400 metres is exactly 100 Km, so it keeps its decimal.
it.each([
  [['12.5 Km', '523m', '0 m'], '13.0 Km'],
  [['300m', 'Não disp.', '200m'], '500 m'],
  [['150 Km', '400m'], '150 Km'],
  [['99.6 Km', '400m'], '100.0 Km'],
  [['600m', '400m'], '1000 m'],
  [[], '0 m'],
])('adds %j up to "%s"', (legs, text) => expect(totalDistance(legs)).toBe(text));

it.each([
  [[HERE, { lat: -10.01, lng: -50.02 }], { lat: -10.005, lng: -50.01 }],
  [[HERE, { lat: 0, lng: 0 }, { lat: null, lng: null }], HERE],
  [[], { lat: 0, lng: 0 }],
])('centres a map of %j', (points, middle) => expect(middleOf(points)).toEqual(middle));

it.each([
  [[], false],
  [[0], true],
  [[0, 0], false],
  [[1, 0], true],
  [[0, null], false],
])('tells whether stops at %j are arranged: %s', (positions, arranged) => {
  const stops = positions.map((position) => ({ position, status: 'draft' as const }));
  expect(isArranged(stops)).toBe(arranged);
  // Stops not arranged must keep their given order, since `DriverRun.hold` sorts them by the
  // driver's arrangement beforehand.
  expect(inRouteOrder(stops).map(({ position }) => position)).toEqual(
    arranged ? positions.sort() : positions,
  );
});

it.each([
  [undefined, 'dot-white'],
  ['problem', 'dot-red'],
  ['complete', 'dot-green'],
  ['in_progress', 'dot-yellow'],
] as const)('marks an order whose stop is %s with "%s"', (status, dot) =>
  expect(dotOf(status && { status })).toBe(dot),
);
