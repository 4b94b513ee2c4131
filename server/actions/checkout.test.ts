/*
 * Takes a customer's cart from the first bag of rice to the placed order and checks what each step
 * allows, refuses and costs. `anaShops` fills a cart, and `readyToOrder` adds delivery, slot and
 * card, so that a test can spoil one thing and watch `complete_order` react. The delivery has to
 * be chosen before the slot, because a change of method gives the slot back. Stock, places,
 * settings and rules are altered through the `/test/` paths, and visitors made with `as` share
 * those records. Later tests follow the order on to the picker, the driver and the hold on the
 * card.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { setTimeout as wait } from 'node:timers/promises';
import { document, Visitor } from '../client.testing.ts';
import { shopDay } from '../slots.ts';

/**
 * A pair is the type and id of the linked record; null clears the link.
 */
type Links = Record<string, [string, string] | null>;
type Slot = Record<'day' | 'time_start', string> & { is_available: boolean };

/** Ana's cart with three bags of rice, ready for the choice of a delivery. */
async function anaShops() {
  const ana = await new Visitor().as('ana');
  // Address 102 is Ana's own and store 1 delivers there, which the later steps rely on.
  const links: Links = { warehouse: ['Warehouse', '1'], shipping_address: ['Address', '102'] };
  const { id } = (await ana.post('store/cart/', document('Cart', {}, links))).body.data;
  const rice: Links = { cart: ['Cart', id], product: ['Product', '501'] };
  await ana.post('store/cart-item/', document('CartItem', { quantity: 3 }, rice));
  // Sends just the given fields; with an empty object it is a plain save that returns the cart as
  // it stands.
  const change = (attributes: object, links: Links = {}) =>
    ana.patch(`store/cart/${id}/`, document('Cart', attributes, links));
  return { ana, id: id as string, change };
}

const DELIVERY: Links = { shipping_method: ['ShippingMethod', '11'] };
/**
 * Typed as a pair so that it can be spread into `change`. The code of the card is sent as the app
 * might send it, though the cart drops it on saving.
 */
const CARD: [object, Links] = [
  { payment_method_extra_data: { creditCard_id: '1', ccv: '123' } },
  { payment_method: ['PaymentMethod', '2'] },
];

/** A slot of the shipping method with places left, on the last day: there is still time to order for it. */
async function freeSlot(who: Visitor, method = '11'): Promise<string> {
  const { body } = await who.get(`store/booking-slot/?filter[shipping_methods__id]=${method}&sort=-day`);
  // Throws if no slot is free, so a test stops here instead of going on without a slot.
  return body.data.find((slot: { attributes: { is_available: boolean } }) => slot.attributes.is_available).id;
}

async function readyToOrder() {
  const shopping = await anaShops();
  const slot = await freeSlot(shopping.ana);
  await shopping.change({}, DELIVERY);
  // A separate save after the method: the other way round, the new method would release the slot
  // again.
  await shopping.change({}, { booking_slot: ['BookingSlot', slot] });
  await shopping.change(...CARD);
  return { ...shopping, slot };
}

test('the methods on offer follow address, contents and store, and say what speaks against them', async () => {
  const { ana, id, change } = await anaShops();
  const offers = async () => {
    const { body } = await ana.get(`store/cart/${id}/?fields=available_shipping_methods`);
    return body.data.attributes.available_shipping_methods.map(
      (offer: { id: string; price: number; disable_reasons?: object }) => [
        offer.id,
        offer.price,
        offer.disable_reasons,
      ],
    );
  };
  const pickup = ['13', 0, undefined];
  // The rice costs 3 × 27.90 = 83.70, which reaches the minimum of both deliveries, 30 and 80.
  assert.deepEqual(await offers(), [['11', 9.9, undefined], ['12', 16.9, undefined], pickup]);

  const line = (await ana.get(`store/cart-item/?filter[cart]=${id}`)).body.data[0].id;
  await ana.patch(`store/cart-item/${line}/`, document('CartItem', { quantity: 1 }));
  // One bag at 27.90 is below both minimums. The methods stay on the list and carry the reason, so
  // that the app can show it.
  const [scheduled, express] = await offers();
  assert.deepEqual([scheduled[2], express[2]], [{ minimum_order_price: 30 }, { minimum_order_price: 80 }]);

  // Address 123 is in Copacabana, where the store does not deliver.
  await change({}, { shipping_address: ['Address', '123'] });
  // A method that does not reach the address is left out altogether, unlike one whose minimum is
  // missed. Pickup needs no delivery area.
  assert.deepEqual(await offers(), [pickup]);
  await ana.patch('/test/records/Address/123', { postal_code: '' });
  assert.deepEqual(await offers(), [pickup]);
  // In Campinas the price depends on the postal code and the weight.
  await ana.patch(`store/cart-item/${line}/`, document('CartItem', { quantity: 5 }));
  // Written with a hyphen here and as bare digits elsewhere; both forms have to match the ranges.
  await ana.patch('/test/records/Address/123', { postal_code: '13025-001' });
  await change({}, { warehouse: ['Warehouse', '2'] });
  assert.deepEqual(await offers(), [
    ['21', 14.9, undefined],
    ['23', 0, undefined],
  ]);
});

for (const [code, status] of [
  ['04048060', 200],
  ['20040002', 404],
  ['00000000', 404],
] as const) {
  test(`who asks for deliveries to ${code} is answered with ${status}`, async () => {
    const answer = await new Visitor().get(`store/shipping-method/${code}/postal_code_availability/`);
    assert.equal(answer.status, status);
  });
}

test('a plain shipping method finds the postal codes that were saved for it', async () => {
  const rita = await new Visitor().as('rita');
  const method = document('ShippingMethod', { name: 'Moto', enabled: true, method_type: 'delivery' });
  const { id } = (await rita.post('store/shipping-method/', method)).body.data;
  const range = { postal_code_start: '20000000', postal_code_end: '20999999' };
  // The range calls this link `shippingmethod`, in one word, while a cart says `shipping_method`.
  const link: Links = { shippingmethod: ['ShippingMethod', id] };
  await rita.post('store/store-postal-code-range/', document('StorePostalCodeRange', range, link));
  const { body } = await rita.get(`store/shipping-method/${id}/?include=store_postal_codes`);
  assert.equal(body.included[0].attributes.postal_code_start, '20000000');
});

test('a method that staff adds without a store is offered to nobody', async () => {
  const { ana, id } = await anaShops();
  const method = document('StoreCarrierManual', { name: 'Nova', enabled: true, method_type: 'pickup' });
  // The 201 matters: had the method been refused, the unchanged count below would prove nothing.
  assert.equal((await (await ana.as('rita')).post('store/shipping-method/', method)).status, 201);
  const { body } = await ana.get(`store/cart/${id}/?fields=available_shipping_methods`);
  // Still the three methods of store 1: 11, 12 and 13.
  assert.equal(body.data.attributes.available_shipping_methods.length, 3);
});

test('slots begin and end at times that exist', async () => {
  const rita = await new Visitor().as('rita');
  const save = async (time_start: string) =>
    (await rita.patch('store/booking-rules/110/', document('BookingRules', { time_start }))).status;
  // Hour 93 and minute 60 are refused. The valid time comes last to show that the rule can be
  // saved at all.
  assert.deepEqual([await save('93:00:00'), await save('08:60'), await save('09:30:00')], [400, 400, 200]);
});

test('the coming slots are listed by their times, those with orders among them', async () => {
  const today = new Date().toISOString().slice(0, 10);
  const filters = `filter[day__gte]=${today}&filter[shipping_methods__id]=11&page[size]=100`;
  const { body } = await (await new Visitor().as('ana')).get(`store/booking-slot/?${filters}`);
  const times = body.data.map(
    ({ attributes }: { attributes: Record<string, string> }) => `${attributes.day} ${attributes.time_start}`,
  );
  // Guards the next check, which an empty list would pass.
  assert.ok(times.length > 10);
  // Day and time are padded with zeros, so sorting them as text is sorting by time.
  assert.deepEqual(times, times.toSorted());
});

test('the last place of a slot goes to one cart, and is free again when its time is over', async ({
  mock,
}) => {
  // The deadline is computed from the clock and the place is freed by a timer, so both are mocked
  // together. Without `now`, the mocked clock would start in 1970, far from the days of the slots.
  mock.timers.enable({ apis: ['Date', 'setTimeout'], now: Date.now() });
  const { ana, change } = await anaShops();
  const joao = await ana.as('joao');
  await change({}, DELIVERY);
  const slot = await freeSlot(ana);
  const { max_allowed } = (await ana.get(`/test/records/BookingSlot/${slot}`)).body;
  // Leaves exactly one place, which Ana's cart takes next.
  await ana.patch(`/test/records/BookingSlot/${slot}`, { allocated: max_allowed - 1 });
  await ana.patch('/test/settings/store_manager_config', { booking_minutes: 5 });

  const booked = (await change({}, { booking_slot: ['BookingSlot', slot] })).body.data;
  // The app counts down from `updated`, the server's time, since the phone's clock may be wrong.
  const { booking_deadline, updated } = booked.attributes;
  assert.equal(Date.parse(booking_deadline) - Date.parse(updated), 5 * 60_000);
  const links: Links = { ...DELIVERY, booking_slot: ['BookingSlot', slot] };
  const refused = await joao.post('store/cart/', document('Cart', {}, links));
  // João is refused although `allocated` is still one below the maximum: a place held by an open
  // cart counts too.
  assert.match(refused.body.errors[0].detail, /preenchido/);

  // Moves the clock and fires the timers that fall due, so five minutes pass at once.
  mock.timers.tick(5 * 60_000);
  assert.equal((await joao.post('store/cart/', document('Cart', {}, links))).status, 201);
  // An empty save of Ana's cart shows that it no longer has a deadline.
  assert.deepEqual((await change({})).body.data.attributes.booking_deadline, null);
});

test('one customer with several carts holds one place of a slot, and orders no more than are left', async () => {
  const { ana, id, slot } = await readyToOrder();
  const setPlaces = (places: object) => ana.patch(`/test/records/BookingSlot/${slot}`, places);
  await setPlaces({ allocated: 0, max_allowed: 3 });
  const links: Links = { ...DELIVERY, booking_slot: ['BookingSlot', slot] };
  // With the first, Ana now has three carts on a slot of three places. Counted by cart, the slot
  // would be full; counted by customer, one place is held and João can still book.
  for (let more = 0; more < 2; more++) await ana.post('store/cart/', document('Cart', {}, links));
  const { body } = await (await ana.as('joao')).get(`store/booking-slot/${slot}/`);
  assert.deepEqual([body.data.attributes.in_checkout, body.data.attributes.is_available], [1, true]);

  // Orders have now taken all places, and Ana's hold on the slot does not help her past that.
  await setPlaces({ allocated: 3 });
  const refused = await ana.get(`store/cart/${id}/complete_order/`);
  assert.match(refused.body.errors[0].detail, /preenchido/);
});

test('another way to travel gives the slot back; a save of the whole cart holds it no longer than before', async () => {
  const { change, slot } = await readyToOrder();
  const whole: Links = { ...DELIVERY, booking_slot: ['BookingSlot', slot] };
  const { booking_deadline } = (await change({})).body.data.attributes;
  // Lets the clock move on, so that a deadline computed anew would differ from the first one.
  await wait(5);
  assert.equal((await change({}, whole)).body.data.attributes.booking_deadline, booking_deadline);
  // The request still names the old slot, yet the changed method wins and the slot and its
  // deadline are cleared.
  const { data } = (await change({}, { ...whole, shipping_method: ['ShippingMethod', '13'] })).body;
  assert.deepEqual([data.relationships.booking_slot.data, data.attributes.booking_deadline], [null, null]);
});

test('a counter without times gets them when its first customer asks', async () => {
  const ana = await new Visitor().as('ana');
  // Takes the count for all pages, not the length of one.
  const times = async () =>
    (await ana.get('store/booking-slot/?filter[shipping_methods__id]=33')).body.meta.pagination.count;
  assert.equal(await times(), 0);
  await ana.post('store/booking-slot/create_all_booking_slots/', {});
  const made = await times();
  assert.ok(made > 10);
  // The second request must not create the same times again.
  await ana.post('store/booking-slot/create_all_booking_slots/', {});
  assert.equal(await times(), made);
});

test('a week later there are as many times to book, by the rules that hold then', async ({ mock }) => {
  // `shopDay(8)` is evaluated before the mock starts, so it counts from the real day. Afterwards
  // `shopDay()` means the mocked one.
  mock.timers.enable({ apis: ['Date'], now: Date.parse(`${shopDay(8)}T09:30:00-03:00`) });
  const rita = await new Visitor().as('rita');
  const offered = async () => {
    const { body } = await rita.get('store/booking-slot/?filter[shipping_methods__id]=11');
    const slots = body.data.map(({ attributes }: { attributes: object }) => attributes) as Slot[];
    return slots.filter(({ is_available }) => is_available);
  };
  const slots = await offered();
  assert.equal(new Set(slots.map(({ day }) => day)).size, 7);
  // An order for 10:00 could not be prepared any more.
  assert.deepEqual([slots[0]!.day, slots[0]!.time_start], [shopDay(), '12:00:00']);

  // From now on, there are deliveries on Sundays only.
  await rita.delete('store/booking-rules/110/');
  // Any seven days in a row contain one Sunday.
  assert.equal(new Set((await offered()).map(({ day }) => day)).size, 1);
});

test('a time that the shop takes out stays out, and its orders keep it', async () => {
  const rita = await new Visitor().as('rita');
  const tomorrow = async () => {
    const filters = `filter[shipping_methods__id]=11&filter[day]=${shopDay(1)}`;
    return (await rita.get(`store/booking-slot/?${filters}`)).body.data;
  };
  const [{ id }, next] = await tomorrow();
  // An order holds the slot before it is taken out, for the last check of this test.
  await rita.patch('/test/records/Order/5034', { booking_slot: id });
  await rita.delete(`store/booking-slot/${id}/`);
  // Rule 110 does not cover Sundays, and tomorrow may be one. With both rules changed, the result
  // does not depend on the weekday.
  for (const rule of ['110', '111'])
    await rita.patch(`store/booking-rules/${rule}/`, document('BookingRules', { safe_time: 300 }));

  const [first] = await tomorrow();
  // The former second slot is now the first and has kept its id: changed rules update the existing
  // slots and do not bring the deleted one back.
  assert.deepEqual([first.id, first.attributes.safe_time], [next.id, 300]);
  const { body } = await rita.get('store/order/5034/?include=booking_slot');
  assert.equal(body.included[0].id, id);
});

test('a cart becomes one order, however often it is placed', async () => {
  const { ana, id, slot } = await readyToOrder();
  const before = (await ana.get(`/test/records/BookingSlot/${slot}`)).body.allocated;
  const stock = async () => (await ana.get('/test/records/Inventory/5011')).body.quantity;
  const left = await stock();
  // The awaits run one after the other, so the second request meets a cart that is already
  // ordered. It gets the first order back instead of an error.
  const [first, second] = [
    await ana.get(`store/cart/${id}/complete_order/`),
    await ana.get(`store/cart/${id}/complete_order/`),
  ];
  assert.equal(second.body.data.id, first.body.data.id);
  // Stock falls by the three bags once, and the slot counts one more order, not two.
  assert.equal(await stock(), left - 3);
  assert.equal((await ana.get(`/test/records/BookingSlot/${slot}`)).body.allocated, before + 1);
  assert.deepEqual((await ana.get('store/cart/')).body.data, []);

  const { body } = await ana.get(`store/order/${first.body.data.id}/?include=lines,shipping_address`);
  const { attributes } = body.data;
  // 83.70 for the goods and 9.90 for the delivery make 93.60.
  assert.deepEqual(
    [attributes.subtotal, attributes.total, attributes.status],
    [83.7, 93.6, 'awaiting_fulfillment'],
  );
  // A line has a product name and an address a postal code, so one expression describes both.
  const included = body.included.map((one: { type: string; attributes: Record<string, unknown> }) => [
    one.type,
    one.attributes.product_name ?? one.attributes.postal_code,
  ]);
  assert.deepEqual(included, [
    ['OrderLine', 'Arroz Branco Tipo 1 Dona Lica 5 kg'],
    ['Address', '04048060'],
  ]);
});

for (const [extra, held] of [
  [20, 113.6],
  // A negative extra must not lower the hold.
  [-200, 93.6],
])
  test(`with ${extra} for heavier goods, ${held} is held on a card, and nothing charged before they are picked`, async () => {
    const { ana, id, change } = await readyToOrder();
    // `hold_extra` is one of the payment keys that the cart keeps; `ccv` is not.
    await change({ payment_method_extra_data: { creditCard_id: '1', ccv: '123', hold_extra: extra } });
    const order = (await ana.get(`store/cart/${id}/complete_order/`)).body.data.id;
    const [{ attributes }] = (await ana.get(`store/transaction/?filter[order]=${order}`)).body.data;
    const { status, total, hold_amount, captured_amount } = attributes;
    // The extra raises the amount held, 93.60 + 20 = 113.60, but not the total of the order.
    assert.deepEqual([status, total, hold_amount, captured_amount], ['success', 93.6, held, 0]);
  });

test("an order leads to the customer's own address, and keeps it as it was when that changes", async () => {
  const { ana, id } = await readyToOrder();
  const order = (await ana.get(`store/cart/${id}/complete_order/`)).body.data.id;
  const address = async () =>
    (await ana.get(`store/order/${order}/?include=shipping_address`)).body.included[0];
  await ana.patch('address/102/', document('Address', { is_default: true }));
  // Making an address the default does not change where it is, so the order goes on pointing to
  // it.
  assert.equal((await address()).id, '102');

  await ana.patch('address/102/', document('Address', { number: '9' }));
  const kept = await address();
  // A new house number does: the order now has a copy with the old number, 215, under an id of its
  // own.
  assert.notEqual(kept.id, '102');
  assert.equal(kept.attributes.number, '215');
  // The copy belongs to the order, so even Ana can neither edit it nor find it among her
  // addresses.
  assert.equal((await ana.patch(`address/${kept.id}/`, document('Address', { number: '1' }))).status, 403);
  assert.ok(!(await ana.get('address/')).body.data.some((one: { id: string }) => one.id === kept.id));
});

test('a driver is led to where the customer lives now', async () => {
  const ana = await new Visitor().as('ana');
  const diego = await ana.as('diego');
  const latitude = async () => (await diego.get('address/102/geocode/')).body.data.attributes.latitude;
  assert.equal(await latitude(), -23.6027);
  // The position has to follow the new postal code rather than stay at the first one found.
  await ana.patch('address/102/', document('Address', { postal_code: '04304030' }));
  assert.equal(await latitude(), -23.6331);
});

for (const [missing, attributes, links] of [
  [/horário/, {}, { booking_slot: null }],
  [/pagamento/, {}, { payment_method: null }],
  // Card at the counter.
  [/outra forma de pagamento/, {}, { payment_method: ['PaymentMethod', '5'] }],
  [/cartões/, { payment_method_extra_data: { creditCard_id: '3' } }, {}],
  [/endereço/, {}, { shipping_address: null }],
  // The address of the store, which a pickup leaves on the cart.
  [/seus endereços/, {}, { shipping_address: ['Address', '9001'] }],
  [/método de envio/, {}, { shipping_address: ['Address', '123'] }],
] as [RegExp, object, Links][]) {
  test(`no order is placed that lacks its ${missing.source}`, async () => {
    // Each row starts from a complete cart and spoils one thing, so the message must be about just
    // that.
    const { ana, id, change } = await readyToOrder();
    // The cart itself may be saved in this state; the refusal comes when the order is placed.
    await change(attributes, links);
    const { status, body } = await ana.get(`store/cart/${id}/complete_order/`);
    assert.equal(status, 400);
    assert.match(body.errors[0].detail, missing);
  });
}

for (const [limit, told] of [
  [{ min_price_value: 83.7 }, /mínimo é de R\$\s83,70/],
  [{ max_price_value: 83.7 }, /máximo é de R\$\s83,70/],
] as const) {
  test(`no order is placed whose goods do not keep to ${JSON.stringify(limit)}`, async () => {
    const { ana, id } = await readyToOrder();
    await ana.patch('/test/settings/store_manager_config', limit);
    // Both limits are exclusive: goods of exactly 83.70 are refused by a minimum and by a maximum
    // of 83.70. The goods alone count, since the 93.60 with delivery would be above the minimum.
    const { status, body } = await ana.get(`store/cart/${id}/complete_order/`);
    assert.equal(status, 400);
    // `\s` in the pattern also matches the non-breaking space that currency formatting may put
    // after the sign.
    assert.match(body.errors[0].detail, told);
  });
}

test('a store that has closed since takes no order', async () => {
  const { ana, id } = await readyToOrder();
  await ana.patch('/test/records/Warehouse/1', { is_active: false });
  const { body } = await ana.get(`store/cart/${id}/complete_order/`);
  assert.match(body.errors[0].detail, /não recebe mais pedidos/);
});

test("no driver orders to a customer's address", async () => {
  const { ana, id } = await readyToOrder();
  const diego = await ana.as('diego');
  // Hands the cart to Diego, so that he is refused for the address, which is still Ana's, and not
  // for the cart.
  await ana.patch(`/test/records/Cart/${id}`, { user: '7' });
  assert.match((await diego.get(`store/cart/${id}/complete_order/`)).body.errors[0].detail, /seus endereços/);
});

test("an order in another customer's former cart is billed to the buyer's own address", async () => {
  const { ana, id } = await readyToOrder();
  // Address 105 is not one of Ana's; the order has to replace it with her own, 102.
  await ana.patch(`/test/records/Cart/${id}`, { billing_address: '105' });
  const { body } = await ana.get(`store/cart/${id}/complete_order/`);
  assert.equal(body.data.relationships.billing_address.data.id, '102');
});

test('no order is placed to an address that its owner has deleted since', async () => {
  const { ana, id } = await readyToOrder();
  assert.equal((await ana.delete('address/102/')).status, 204);
  assert.match((await ana.get(`store/cart/${id}/complete_order/`)).body.errors[0].detail, /endereço/);
});

test('a voucher that ended meanwhile is told of before the order is placed without it', async () => {
  const { ana, id, change } = await readyToOrder();
  await change({ voucher_code: 'BEMVINDO' });
  await ana.patch('/test/records/CartRule/1', { is_active: false });
  // The first attempt tells her about the voucher, and the same request is accepted the second
  // time.
  assert.match((await ana.get(`store/cart/${id}/complete_order/`)).body.errors[0].detail, /cupom/);
  const { data } = (await ana.get(`store/cart/${id}/complete_order/?include=lines`)).body;
  // One line means that no discount line was copied, and 93.60 is the full price.
  assert.deepEqual([data.attributes.total, data.relationships.lines.data.length], [93.6, 1]);
});

// Ordered are three bags of rice at 27.90 and four packs of coffee at 18.90; milk costs 4.89.
for (const [code, what, picked, extra, discount, total] of [
  ['BEMVINDO', 'all', { rice: 3, coffee: 4 }, null, -15.93, 153.27],
  ['BEMVINDO', 'rice alone', { rice: 3, coffee: 0 }, null, -8.37, 85.23],
  ['BEMVINDO', 'one bag of rice', { rice: 1, coffee: 0 }, null, -2.79, 35.01],
  ['BEMVINDO', 'more coffee', { rice: 3, coffee: 5 }, null, -17.82, 170.28],
  ['BEMVINDO', 'nothing', { rice: 0, coffee: 0 }, null, 0, 0],
  ['CAFE20', 'milk for coffee', { rice: 3, coffee: 0 }, ['401', 2], 0, 103.38],
  ['CAFE20', 'other coffee of the brand', { rice: 3, coffee: 0 }, ['702', 2], -5.16, 114.24],
  ['FEIRA15', 'rice alone', { rice: 3, coffee: 0 }, null, -15, 78.6],
  ['FEIRA15', 'two cartons of milk', { rice: 0, coffee: 0 }, ['401', 2], -9.78, 9.9],
] as const)
  test(`with ${code}, who gets ${what} pays ${total}`, async () => {
    const { ana, id, change } = await readyToOrder();
    const coffee: Links = { cart: ['Cart', id], product: ['Product', '701'] };
    await ana.post('store/cart-item/', document('CartItem', { quantity: 4 }, coffee));
    const cart = (await change({ voucher_code: code })).body.data.attributes;
    const order = (await ana.get(`store/cart/${id}/complete_order/`)).body.data;
    // The order starts with the discount that the cart showed. The picking below then computes it
    // again from what is really handed over.
    assert.deepEqual([order.attributes.discount, order.attributes.total], [cart.discount, cart.total]);
    // The rule changes for later orders only.
    await ana.patch('/test/records/CartRule/1', { value: '50' });

    const carlos = await ana.as('carlos');
    const lines = (await carlos.get(`store/order-line/?filter[order]=${order.id}`)).body.data;
    // The lines come in the order in which they were added, rice before coffee, so the index fits
    // both lists.
    for (const [at, quantity_fulfilled] of [picked.rice, picked.coffee].entries()) {
      // A line with nothing picked is cancelled, since it cannot count as collected.
      const marks = { quantity_fulfilled, [quantity_fulfilled ? 'collected' : 'cancelled']: 1 };
      await carlos.patch(`store/order-line/${lines[at].id}/`, document('OrderLine', marks));
    }
    if (extra) {
      // The replacement stands in for the coffee line, which was cancelled above with nothing
      // picked.
      const marks = { quantity: 1, quantity_fulfilled: extra[1], collected: 1 };
      const line = document('OrderLine', marks, { product: ['Product', extra[0]] });
      await carlos.post(`store/order-line/${lines[1].id}/replace/`, line);
    }

    const { data, included } = (await ana.get(`store/order/${order.id}/?include=lines`)).body;
    // The discount is a line too, recognised by having no product.
    const shown = included.find(
      ({ relationships }: { relationships: Record<string, { data: unknown }> }) =>
        !relationships.product!.data,
    );
    // BEMVINDO takes a tenth: one bag at 27.90 less 2.79 plus 9.90 for delivery is 35.01. CAFE20
    // counts the brand's coffee alone, so milk in its place earns nothing. FEIRA15 takes 15, but
    // no more than the goods cost: two cartons at 4.89 lose 9.78 and leave the delivery. With
    // nothing picked, the delivery is not charged either.
    assert.deepEqual(
      [data.attributes.discount_amount, shown.attributes.total, data.attributes.total],
      [discount, discount, total],
    );
  });

test('an order to be picked up has the address of the store', async () => {
  const { ana, id, change } = await readyToOrder();
  await change({}, { shipping_method: ['ShippingMethod', '13'] });
  // The slot belonged to the delivery and went with it, so the pickup needs one of its own.
  await change({}, { booking_slot: ['BookingSlot', await freeSlot(ana, '13')] });
  const { body } = await ana.get(`store/cart/${id}/complete_order/?include=shipping_address`);
  assert.equal(body.included[0].attributes.nickname, 'Loja Jardim das Flores');
});

test('goods whose stock is not counted do not run out', async () => {
  const { ana, id } = await readyToOrder();
  await ana.patch('/test/records/Product/501', { track_inventory: false });
  await ana.patch('/test/records/Inventory/5011', { quantity: 1 });
  assert.equal((await ana.get(`store/cart/${id}/complete_order/`)).status, 200);
  // The stock of 1 was less than the three bags ordered, and it stays as it was.
  assert.equal((await ana.get('/test/records/Inventory/5011')).body.quantity, 1);
});

test('nobody orders what another customer has just bought', async () => {
  const { ana, id } = await readyToOrder();
  // Lowered after the cart was filled, so the check has to happen again when the order is placed.
  await ana.patch('/test/records/Inventory/5011', { quantity: 2 });
  const { body } = await ana.get(`store/cart/${id}/complete_order/`);
  assert.match(body.errors[0].detail, /restam só 2 un/);
});

test('numbers and codes of cards are checked and never kept', async () => {
  const { ana, id, change } = await readyToOrder();
  const card = {
    cc_number: '4111111111111111',
    cc_ccv: '123',
    cc_exp_month: '03',
    cc_exp_year: 2031,
    alias: 'Meu',
  };
  const save = (more: object) => ana.post('store/credit-card/', document('CreditCard', { ...card, ...more }));
  // The digits sent by the app are ignored; the server takes them from the number, 1111. The month
  // "03" comes back as the number 3.
  const { body } = await save({ cc_last_digits: '9999' });
  const { cc_brand, cc_last_digits, cc_exp_month } = body.data.attributes;
  assert.deepEqual([cc_brand, cc_last_digits, cc_exp_month], ['visa', '1111', 3]);
  // One changed digit breaks the number's check digit.
  assert.equal((await save({ cc_number: '4111111111111112' })).status, 400);

  const check = async (cc_ccv: string, card = body.data.id) => {
    // The path has no id, so the card is named in the body.
    const sent = { data: { ...document('CreditCard', { cc_ccv }).data, id: card } };
    return (await ana.patch('store/credit-card/ccv_check/', sent)).status;
  };
  // The right code, a wrong one, and a card that is not Ana's.
  assert.deepEqual([await check('123'), await check('000'), await check('1234', '3')], [200, 400, 404]);

  await save({ number: '4111111111111111', ccv: '987' });
  // The same secrets under several names: a filter that knew one spelling would let the others
  // through.
  const choice = { creditCard_id: '1', ccv: '987', cc_ccv: '987', number: '4111111111111111' };
  await change({ payment_method_extra_data: choice }, CARD[1]);
  // The order copies the cart's payment data, so it is placed to have its record searched too.
  await ana.get(`store/cart/${id}/complete_order/`);
  // Reads the stored records, not what the shop's paths show. The last four digits may stay, which
  // is why the pattern begins with the 4 before them; the quotes keep 987 from matching inside
  // longer numbers.
  for (const type of ['CreditCard', 'Cart', 'Order'])
    assert.doesNotMatch(
      JSON.stringify((await ana.get(`/test/records/${type}`)).body),
      /41111|"987"|cc_number/,
    );
});
