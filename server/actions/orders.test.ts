/*
 * Follows orders over HTTP from picking through packing to delivery or pickup, with the payments
 * that result. A test usually finds an order by the step it waits in, changes it as a staff
 * account, and reads back the API's answer or the stored record. Paths under /test set up states
 * directly, such as a cancelled order or a changed setting. Accounts that work on the same order
 * come from one Visitor through as(), so each sees what the others changed.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { document, Visitor } from '../client.testing.ts';

/**
 * Relationships as document() takes them: a name leads to a pair of type and id, or to null for an
 * empty link.
 */
type Links = Record<string, [string, string] | null>;

/**
 * Steps are named by slug in the tests but linked by id in requests, so the slug is looked up
 * first. An empty list makes data[0] undefined, and the test stops here with a TypeError.
 */
const stepId = async (who: Visitor, slug: string): Promise<string> =>
  (await who.get(`store/order-step/?filter[slug]=${slug}`)).body.data[0].id;

/** The first order that waits in a step, as the staff's lists show it. */
async function firstIn(who: Visitor, slug: string, more = ''): Promise<string> {
  // The text in more is appended as it stands, so it has to begin with "&".
  const { body } = await who.get(`store/order/?filter[step__id__in]=${await stepId(who, slug)}${more}`);
  return body.data[0].id;
}

/**
 * Returns the plain record, where step and status are direct fields, and not a document with
 * attributes and relationships.
 */
const stored = async (who: Visitor, type: string, id: string) =>
  (await who.get(`/test/records/${type}/${id}`)).body;

// A row holds the step that is sent, the shipping method, the step and status expected afterwards,
// and whether the method or the address is removed first. Sending "fulfillment_completed" leads to
// "pending_shipment" for method 11 but to "awaiting_pickup" for 13, and this must hold even when
// the method has been deleted.
for (const [done, method, next, status, isDeleted = false, isWithoutAddress = false] of [
  ['finished_fulfillment', '11', 'packing_fulfillment', 'awaiting_fulfillment'],
  ['fulfillment_completed', '11', 'pending_shipment', 'awaiting_shipment'],
  ['fulfillment_completed', '13', 'awaiting_pickup', 'awaiting_pickup'],
  ['fulfillment_completed', '11', 'pending_shipment', 'awaiting_shipment', true],
  ['fulfillment_completed', '11', 'pending_shipment', 'awaiting_shipment', true, true],
  ['fulfillment_completed', '13', 'awaiting_pickup', 'awaiting_pickup', true],
] as const) {
  // Rows that differ only in their flags would otherwise give tests with the same title.
  const name = `${isDeleted ? 'the deleted ' : ''}method ${method}${isWithoutAddress ? ' and no address' : ''}`;
  test(`an order that leaves "${done}" with ${name} waits in "${next}"`, async () => {
    const rita = await new Visitor().as('rita');
    // The order is found by its shipping method, so this lookup comes before the method is
    // deleted.
    const id = await firstIn(rita, 'pending_fulfillment', `&filter[shipping_method]=${method}`);
    if (isDeleted) await rita.delete(`store/shipping-method/${method}/`);
    if (isWithoutAddress) await rita.patch(`/test/records/Order/${id}`, { shipping_address: null });
    const links: Links = { step: ['OrderStep', await stepId(rita, done)] };
    const { body } = await rita.patch(`store/order/${id}/`, document('Order', {}, links));
    // The answer to the save already shows the step that follows, not the one that was sent.
    assert.deepEqual(
      [body.data.relationships.step.data.id, body.data.attributes.status],
      [await stepId(rita, next), status],
    );
  });
}

test('staff see first what is due first, however new it is', async () => {
  const carlos = await new Visitor().as('carlos');
  // Starts from the newest order, which would not come first if the oldest were served first.
  const newest = await firstIn(carlos, 'pending_fulfillment', '&sort=-created');
  const early = await carlos.post('/test/records/BookingSlot', { day: '2026-01-02', time_start: '08:00:00' });
  await carlos.patch(`/test/records/Order/${newest}`, { booking_slot: early.body.id });
  // No sort is given this time, so the default order of the list is tested: the early booking slot
  // outranks the time of creation.
  assert.equal(await firstIn(carlos, 'pending_fulfillment'), newest);
});

test("a staff phone's stale copy of an order changes neither its lines, its customer nor its totals", async () => {
  const carlos = await new Visitor().as('carlos');
  const id = await firstIn(carlos, 'pending_fulfillment');
  const read = async () => (await carlos.get(`store/order/${id}/?include=lines`)).body;
  const before = await read();
  // A phone sends back its whole copy. The asserts below expect the new collector to be kept while
  // the customer stays the same, and the save still answers 200, so the other values are ignored
  // and not refused.
  const links: Links = { collector_assigned: ['User', '5'], user: ['User', '5'], shipping_address: null };
  const save = document('Order', { status: 'completed', shipping_price: 0 }, links);
  // Links holds one pair for each name, so the empty list of lines is added to the document by
  // hand.
  Object.assign(save.data.relationships, { lines: { data: [] } });
  assert.equal((await carlos.patch(`store/order/${id}/`, save)).status, 200);

  const after = await read();
  assert.equal(after.data.relationships.collector_assigned.data.id, '5');
  assert.deepEqual(after.data.relationships.user, before.data.relationships.user);
  assert.deepEqual(after.data.relationships.lines, before.data.relationships.lines);
  assert.deepEqual(
    [after.data.attributes.total, after.data.attributes.status],
    [before.data.attributes.total, 'awaiting_fulfillment'],
  );
});

test('customers pay for what was picked, line by line', async () => {
  const rita = await new Visitor().as('rita');
  const { body } = await rita.get(
    'store/order/?filter[step__slug]=processing_fulfillment&sort=created&include=lines',
  );
  const [order] = body.data;
  // Picks the lines by their place among the included records, so this depends on the order in
  // which the lines are returned.
  const [bananas, , milk] = body.included;
  const due = async () => (await rita.get(`store/order/${order.id}/`)).body.data.attributes.total;

  // Ordered were 1.2 kg at 5.99, and six cartons at 4.89.
  const picked = document('OrderLine', { quantity_fulfilled: 1, collected: 1, unit_price: 0 });
  // The unit_price of 0 has no effect. The line's total stays at the ordered 7.20 because the
  // order is still being picked, while total_fullfilled is already 1 × 5.99.
  const line = (await rita.patch(`store/order-line/${bananas.id}/`, picked)).body.data.attributes;
  assert.deepEqual([line.total, line.total_fullfilled], [7.2, 5.99]);
  // The order's total follows the picked amount at once: 7.20 − 5.99 = 1.21 less. Rounding to two
  // places removes floating-point noise from the subtraction.
  assert.equal(await due(), Number((order.attributes.total - 1.21).toFixed(2)));

  // The replacement is sent with a price of 0.01, but soldNow sets the store's own price, 5.39.
  // The order comes from the replaced line, whatever the document says.
  const oat: Links = { order: ['Order', order.id], product: ['Product', '402'] };
  const other = document('OrderLine', { quantity: 1, unit_price: 0.01 }, oat);
  const added = (await rita.post(`store/order-line/${milk.id}/replace/`, other)).body.data.attributes;
  assert.deepEqual(
    [added.replaces, added.unit_price, added.product_id, added.collected],
    [milk.id, 5.39, '402', 0],
  );
  // The replaced cartons leave the total with 6 × 4.89 = 29.34, and the new line adds 5.39
  // although it has not been collected yet.
  assert.equal(await due(), Number((order.attributes.total - 1.21 - 29.34 + 5.39).toFixed(2)));
});

test('once the collector is done, customers pay for nothing that was not picked', async () => {
  const carlos = await new Visitor().as('carlos');
  const id = await firstIn(carlos, 'pending_fulfillment', '&filter[voucher_code]=BEMVINDO');
  const read = async () => (await carlos.get(`store/order/${id}/?include=lines`)).body;
  const { included: lines } = await read();
  const [, papaya, milk] = lines;
  const save = (line: { id: string }, marks: object) =>
    carlos.patch(`store/order-line/${line.id}/`, document('OrderLine', marks));
  // Only two lines are settled. The others stay open on purpose, which is why the first attempt to
  // finish is refused.
  await save(papaya, { not_found: 1 });
  await save(milk, { quantity_fulfilled: 2, collected: 1 });
  const links: Links = { step: ['OrderStep', await stepId(carlos, 'finished_fulfillment')] };
  // A function, because the same request is sent twice: once to be refused, and once after the
  // setting has changed.
  const finish = () => carlos.patch(`store/order/${id}/`, document('Order', {}, links));
  // Lines may stay open only where the collector could not have settled them.
  assert.match((await finish()).body.errors[0].detail, /não foram coletados/);
  await carlos.patch('/test/settings/store_manager_config', { allow_order_changes: false });
  await finish();

  const { data, included } = await read();
  // Once the order is picked, a line's total is its picked amount: 2 × 4.89 = 9.78 for the milk
  // and 0 for lines without picked goods. The last line has no product, so it shows the discount,
  // 10 % of 9.78 rounded to 0.98.
  const totals = included.map(({ attributes }: { attributes: { total: number } }) => attributes.total);
  // Two of three cartons, nothing else, and the voucher's 10 % off them.
  assert.deepEqual(totals, [0, 0, 9.78, 0, 0, 0, -0.98]);
  // The lines add up to 9.78 − 0.98 = 8.80, so 9.90 of the total comes from outside the lines.
  assert.deepEqual([data.attributes.subtotal, data.attributes.total], [9.78, 18.7]);
});

test('goods that staff adds stand beside the ordered ones, and weighed ones are priced by the kilogram', async () => {
  const carlos = await new Visitor().as('carlos');
  const order = await firstIn(carlos, 'pending_fulfillment', '&filter[voucher_code]=BEMVINDO');
  const bananas: Links = { order: ['Order', order], product: ['Product', '101'] };
  // Staff sends kilograms: 1.25 × 5.99 = 7.4875, which cents rounds to 7.49, and the weight
  // becomes "1.250". The ordered line counts six portions instead, or 1.2 kg, and the two are not
  // merged.
  await carlos.post('store/order-line/', document('OrderLine', { quantity: 1.25 }, bananas));
  const lines = (await carlos.get(`store/order-line/?filter[order]=${order}&filter[product]=101`)).body.data;
  const amounts = lines.map(({ attributes }: { attributes: Record<string, unknown> }) => [
    attributes.quantity,
    attributes.total_weight,
    attributes.total,
  ]);
  // At 5.99 a kilogram. Customers order portions of 200 g.
  assert.deepEqual(amounts, [
    [6, '1.200', 7.2],
    [1.25, '1.250', 7.49],
  ]);
});

test('only the server changes the line that shows a discount', async () => {
  const carlos = await new Visitor().as('carlos');
  const order = await firstIn(carlos, 'pending_fulfillment', '&filter[voucher_code]=BEMVINDO');
  const lines = (await carlos.get(`store/order-line/?filter[order]=${order}`)).body.data;
  // The line without a product is the last of the order. The path has no slash at its end because
  // the action's name is added to it.
  const path = `store/order-line/${lines.at(-1).id}`;
  const other = document('OrderLine', { quantity: 1 }, { product: ['Product', '101'] });
  assert.equal((await carlos.patch(`${path}/cancel/`, document('OrderLine', {}))).status, 403);
  // A replacement saves the new line first. The saving rule finds the old line through replaces,
  // sees that it has no product, and refuses before anything is stored.
  assert.equal((await carlos.post(`${path}/replace/`, other)).status, 403);
  // Comparing the complete list shows that the refused requests neither added a line nor left a
  // mark on one.
  assert.deepEqual((await carlos.get(`store/order-line/?filter[order]=${order}`)).body.data, lines);
});

for (const left of ['cancelled', 'replaced'])
  test(`nothing is picked of a line that another phone has marked as ${left}`, async () => {
    const carlos = await new Visitor().as('carlos');
    const order = await firstIn(carlos, 'pending_fulfillment');
    const [line] = (await carlos.get(`store/order-line/?filter[order]=${order}`)).body.data;
    const save = (marks: object) =>
      carlos.patch(`store/order-line/${line.id}/`, document('OrderLine', marks));
    // This save passes because both amounts are zero, and it stands for the work of the other
    // phone.
    await save({ [left]: 1, collected: 0, quantity_fulfilled: 0 });
    // The stored line now carries the mark, so a picked amount above zero is refused with 400.
    const { status, body } = await save({ quantity_fulfilled: 2, collected: 1 });
    assert.deepEqual([status, body.errors[0].detail], [400, 'Este item não está no pedido.']);
  });

// Bananas are paid by weight and milk by the piece, so each row tests a different limit: 1000
// kilograms or 10,000 pieces.
for (const [goods, most] of [
  ['Banana', 1000],
  ['Leite', 10_000],
] as const)
  test(`no line of ${goods} holds more than ${most}`, async () => {
    const carlos = await new Visitor().as('carlos');
    const order = await firstIn(carlos, 'pending_fulfillment', '&filter[voucher_code]=BEMVINDO');
    const lines = `store/order-line/?filter[order]=${order}&filter[product_name__icontains]=${goods}`;
    const { id, relationships } = (await carlos.get(lines)).body.data[0];
    // Takes the product from the line that was found, so the added line holds the same kind of
    // goods and falls under the same limit.
    const links: Links = { order: ['Order', order], product: ['Product', relationships.product.data.id] };
    const statuses = [];
    // Tries the limit itself, one more, and a text that Number turns into Infinity, which is above
    // zero but not within the limit.
    for (const amount of [most, most + 1, '1e999']) {
      const picked = document('OrderLine', { quantity_fulfilled: amount });
      const added = document('OrderLine', { quantity: amount }, links);
      statuses.push((await carlos.patch(`store/order-line/${id}/`, picked)).status);
      statuses.push((await carlos.post('store/order-line/', added)).status);
    }
    // Results come in pairs, the change of a line and then the added one. Only the first pair,
    // exactly at the limit, succeeds.
    assert.deepEqual(statuses, [200, 201, 400, 400, 400, 400]);
  });

test('the lines of an order that has been picked stay as they are, also for superusers', async () => {
  const rita = await new Visitor().as('rita');
  // Each text closes the bracket that "filter[" opens in the path below, so one loop can filter by
  // two different fields.
  for (const state of ['step__slug]=packing_fulfillment', 'status]=completed']) {
    const { data, included } = (await rita.get(`store/order/?filter[${state}&include=lines`)).body;
    const [{ id, attributes }] = data;
    const line = `store/order-line/${included[0].id}/`;
    const oat: Links = { order: ['Order', id], product: ['Product', '402'] };
    // These are the four ways to write a line: change, cancel, replace and add. They all end in
    // the same saving rule, which checks whether the order is picked before it looks at anything
    // else.
    const tries = [
      await rita.patch(line, document('OrderLine', { quantity_fulfilled: 9 })),
      await rita.patch(`${line}cancel/`, document('OrderLine', {})),
      await rita.post(`${line}replace/`, document('OrderLine', { quantity: 1 }, oat)),
      await rita.post('store/order-line/', document('OrderLine', { quantity: 1 }, oat)),
    ];
    // The optional access to errors lets a request that wrongly succeeds fail in the comparison,
    // with the state as its message, and not with a TypeError.
    for (const { status, body } of tries)
      assert.deepEqual(
        [status, body.errors?.[0].detail],
        [403, 'A separação desse pedido já terminou.'],
        state,
      );
    assert.equal((await rita.get(`store/order/${id}/`)).body.data.attributes.total, attributes.total);
  }
});

test('only a superuser takes an order from the one who works on it', async () => {
  const visitor = new Visitor();
  const [carlos, paula, rita] = [
    await visitor.as('carlos'),
    await visitor.as('paula'),
    await visitor.as('rita'),
  ];
  // Both orders already belong to colleagues, users 12 and 13, while the accounts that try to take
  // them are users 5 and 6.
  const [picking] = (await carlos.get('store/order/?filter[collector_assigned]=12&include=lines')).body.data;
  const [packing] = (await paula.get('store/order/?filter[packer_assigned]=13')).body.data;
  const [line] = picking.relationships.lines.data;
  const step = async (slug: string): Promise<Links> => ({ step: ['OrderStep', await stepId(rita, slug)] });

  // A row holds who tries, the path, the document, and the word for the colleague in the refusal.
  // Taking over, marking or cancelling a line, and finishing the step are all refused.
  const tries = [
    [
      carlos,
      `order/${picking.id}`,
      document('Order', {}, { collector_assigned: ['User', '5'] }),
      'separador',
    ],
    [carlos, `order-line/${line.id}`, document('OrderLine', { collected: 1 }), 'separador'],
    [carlos, `order-line/${line.id}/cancel`, document('OrderLine', {}), 'separador'],
    [carlos, `order/${picking.id}`, document('Order', {}, await step('finished_fulfillment')), 'separador'],
    [paula, `order/${packing.id}`, document('Order', {}, { packer_assigned: ['User', '6'] }), 'empacotador'],
    [paula, `order/${packing.id}`, document('Order', {}, await step('fulfillment_completed')), 'empacotador'],
  ] as const;
  for (const [who, path, sent, detail] of tries) {
    const refused = await who.patch(`store/${path}/`, sent);
    assert.deepEqual(
      [refused.status, refused.body.errors[0].detail],
      [403, `Esse pedido já possui um ${detail}.`],
      path,
    );
  }
  // Adding a box to a colleague's packing is refused too. It stands outside the loop because it is
  // a post and the loop only patches.
  const box = document('BoxLine', { type: 'regular' }, { box_list: ['Box', packing.id] });
  assert.equal((await paula.post('store/box-line/', box)).status, 403);
  // The superuser repeats the same requests in the same order. That order matters: finishing the
  // picking comes after the changes to the line, which would be refused even to a superuser once
  // the order is picked.
  for (const [, path, sent] of tries)
    assert.equal((await rita.patch(`store/${path}/`, sent)).status, 200, path);
});

test('a step that an order has passed changes nothing, however late a phone repeats it', async () => {
  const paula = await new Visitor().as('paula');
  const id = await firstIn(paula, 'packing_fulfillment');
  // Sends the step together with the packer, as a phone does that repeats an old save.
  const save = async (slug: string) => {
    const links: Links = { step: ['OrderStep', await stepId(paula, slug)], packer_assigned: ['User', '6'] };
    return (await paula.patch(`store/order/${id}/`, document('Order', {}, links))).status;
  };
  await save('fulfillment_completed');
  // Two later states are tried: the order waits for shipment, or it is completed and has no step
  // any more.
  for (const [step, status] of [
    [await stepId(paula, 'pending_shipment'), 'awaiting_shipment'],
    [null, 'completed'],
  ]) {
    await paula.patch(`/test/records/Order/${id}`, { step, status });
    // Late saves answer 200 but are ignored, for the step just finished as well as for an earlier
    // one. The stored step and status are compared afterwards.
    assert.deepEqual([await save('fulfillment_completed'), await save('processing_fulfillment')], [200, 200]);
    const order = await stored(paula, 'Order', id);
    assert.deepEqual([order.step, order.status], [step, status]);
  }
});

test('customers follow their orders and change nothing', async () => {
  const ana = await new Visitor().as('ana');
  const mine = (await ana.get('store/order/?page[size]=100')).body.data;
  // On an empty list every() would be true, but reading mine[0] below would then fail the test.
  assert.ok(
    mine.every(
      (order: { relationships: { user: { data: { id: string } } } }) =>
        order.relationships.user.data.id === '2',
    ),
  );
  const [line] = (await ana.get(`store/order/${mine[0].id}/?include=lines`)).body.included;
  // The cost of the goods must not reach customers, so the attribute has to be missing altogether.
  assert.equal(line.attributes.unit_cost, undefined);
  // The account is signed in but has no right to do any of this, hence 403.
  const tries = [
    await ana.patch(`store/order/${mine[0].id}/`, document('Order', {}, { step: null })),
    await ana.patch(`store/order-line/${line.id}/`, document('OrderLine', { cancelled: 1 })),
    await ana.post(`store/pickup/${mine[0].id}/confirmation/`, document('Pickup', {})),
    await ana.get('store/delivery/'),
  ];
  assert.deepEqual(
    tries.map(({ status }) => status),
    [403, 403, 403, 403],
  );
});

test('a run takes orders to their doors; one that fails is free for the next run', async () => {
  const diego = await new Visitor().as('diego');
  const draft = document('Delivery', { status: 'draft' }, { user: ['User', '7'] });
  const run = (await diego.post('store/delivery/', draft)).body.data.id;
  // Posting the draft again returns the run that is already open, so a driver does not end up with
  // two drafts.
  assert.equal((await diego.post('store/delivery/', draft)).body.data.id, run);

  const waiting = (await diego.get(`store/order/?filter[step__slug]=pending_shipment`)).body.data;
  const [one, other] = waiting.map(({ id }: { id: string }) => id);
  const join = (order: string) =>
    diego.post(
      'store/delivery-line/',
      document(
        'DeliveryLine',
        { status: 'draft' },
        { order: ['Order', order], delivery_list: ['Delivery', run] },
      ),
    );
  // The stops are created one after the other, so stops[0] belongs to the first order. They have
  // no position until the run starts.
  const stops = [(await join(one)).body.data, (await join(other)).body.data];
  assert.equal(stops[0].attributes.position, null);
  assert.match((await join(one)).body.errors[0].detail, /já está em um itinerário/);
  // An order can join a run only while it waits for shipment. One that is still to be picked is
  // refused.
  const unpicked = await firstIn(diego, 'pending_fulfillment');
  assert.match((await join(unpicked)).body.errors[0].detail, /não está aguardando entrega/);

  // A stop cannot be completed while its run is still a draft.
  const early = await diego.patch(
    `store/delivery-line/${stops[0].id}/complete/`,
    document('DeliveryLine', {}),
  );
  assert.match(early.body.errors[0].detail, /ainda não começou/);

  // Reverses the stops: the first gets position 1 and the second position 0.
  const deliveries = stops.map(({ id }, at) => ({ id, position: 1 - at }));
  const begin = { data: { type: 'Delivery', attributes: { deliveryman_assigned: '7', deliveries } } };
  await diego.post(`store/delivery/${run}/start_deliveries/`, begin);
  assert.deepEqual(
    [(await stored(diego, 'Order', one)).status, (await stored(diego, 'DeliveryLine', stops[0].id)).status],
    ['shipped', 'in_progress'],
  );
  const close = document('Delivery', { status: 'complete' });
  // The run cannot be closed by hand while its stops are still open.
  assert.match((await diego.patch(`store/delivery/${run}/`, close)).body.errors[0].detail, /em aberto/);

  // With latin1 each character becomes one byte, so the data begins with ff d8 ff, as JPEG files
  // do. In UTF-8 each of these characters would take two bytes.
  const photo = Buffer.from('\xff\xd8\xff photo', 'latin1').toString('base64');
  const proof = document('DeliveryLine', { notes: 'Recebedor: Zé', recipient_taxvat: '', files: [photo] });
  const done = await diego.patch(`store/delivery-line/${stops[0].id}/complete/?include=images`, proof);
  assert.deepEqual([done.body.data.attributes.status, done.body.included.length], ['complete', 1]);
  await diego.patch(
    `store/delivery-line/${stops[1].id}/problem/`,
    document('DeliveryLine', { notes: 'Ausente' }),
  );

  // The delivered order is completed and has no step, while the failed one is back among those
  // that wait for shipment, where another run can take it.
  const step = await stepId(diego, 'pending_shipment');
  const [delivered, failed] = [await stored(diego, 'Order', one), await stored(diego, 'Order', other)];
  assert.deepEqual([delivered.status, delivered.step], ['completed', null]);
  assert.deepEqual([failed.status, failed.step], ['awaiting_shipment', step]);
  assert.equal(
    (await diego.get(`store/transaction/?filter[order]=${one}`)).body.data.at(-1).attributes.status,
    'success',
  );
  // Both stops are settled, so the old run has ended and the same draft now opens a new one.
  assert.notEqual((await diego.post('store/delivery/', draft)).body.data.id, run);
});

test('a run that starts leaves out cancelled orders, and ends where there are no others', async () => {
  const diego = await new Visitor().as('diego');
  const order = await firstIn(diego, 'pending_shipment');
  const draft = document('Delivery', { status: 'draft' }, { user: ['User', '7'] });
  const run = (await diego.post('store/delivery/', draft)).body.data.id;
  const links: Links = { order: ['Order', order], delivery_list: ['Delivery', run] };
  const stop = (await diego.post('store/delivery-line/', document('DeliveryLine', {}, links))).body.data.id;
  // The order is cancelled only after it has joined the run, so the phone still lists its stop
  // when the run starts.
  await diego.patch(`/test/records/Order/${order}`, { status: 'cancelled' });
  const begin = { data: { type: 'Delivery', attributes: { deliveries: [{ id: stop, position: 0 }] } } };
  const { body } = await diego.post(`store/delivery/${run}/start_deliveries/`, begin);
  // The only stop drops out as a problem, which leaves nothing to deliver, and the run goes
  // straight to complete.
  assert.equal(body.data.attributes.status, 'complete');
  assert.equal((await stored(diego, 'DeliveryLine', stop)).status, 'problem');
  const { status, step } = await stored(diego, 'Order', order);
  assert.deepEqual([status, step], ['cancelled', null]);
});

test('an order that is cancelled while it is picked or packed ends there, and its card pays nothing', async () => {
  const rita = await new Visitor().as('rita');
  for (const slug of ['finished_fulfillment', 'fulfillment_completed']) {
    const id = await firstIn(rita, 'pending_fulfillment', '&filter[payment_method]=2');
    // Only the status is set here, and the order still waits in its step. The save that follows
    // has to end it there and not pass it on to packing or shipment.
    await rita.patch(`/test/records/Order/${id}`, { status: 'cancelled' });
    await rita.patch(
      `store/order/${id}/`,
      document('Order', {}, { step: ['OrderStep', await stepId(rita, slug)] }),
    );
    const { status, step } = await stored(rita, 'Order', id);
    assert.deepEqual([status, step], ['cancelled', null]);
    const { body } = await rita.get(`store/transaction/?filter[order]=${id}`);
    // The last transaction must have captured nothing, although the work on the order was reported
    // as finished.
    assert.equal(body.data.at(-1).attributes.captured_amount, 0);
  }
});

test('nobody begins work on a cancelled order', async () => {
  const visitor = new Visitor();
  const [carlos, paula] = [await visitor.as('carlos'), await visitor.as('paula')];
  const [waiting, picked] = [
    await firstIn(carlos, 'pending_fulfillment'),
    await firstIn(paula, 'packing_fulfillment'),
  ];
  for (const id of [waiting, picked])
    await visitor.patch(`/test/records/Order/${id}`, { status: 'cancelled' });
  // Picking begins when a collector is assigned, and packing when a box is created, so both ways
  // in are tried.
  const take = document('Order', {}, { collector_assigned: ['User', '5'] });
  const pack = document('Box', {}, { order: ['Order', picked] });
  const answers = [await carlos.patch(`store/order/${waiting}/`, take), await paula.post('store/box/', pack)];
  for (const { body } of answers) assert.equal(body.errors[0].detail, 'Esse pedido foi cancelado.');
});

test('colleagues go on with the orders of deleted staff', async () => {
  const visitor = new Visitor();
  const [rita, diego] = [await visitor.as('rita'), await visitor.as('diego')];
  const [camila, jonas] = ['12', '13'];
  const join = async (driver: Visitor, order: string) => {
    // Joining needs a run, so each driver's own is opened first and its id linked to the stop.
    const run = (await driver.post('store/delivery/', document('Delivery', {}))).body.data.id;
    const links: Links = { order: ['Order', order], delivery_list: ['Delivery', run] };
    return driver.post('store/delivery-line/', document('DeliveryLine', {}, links));
  };
  const toSend = await firstIn(diego, 'pending_shipment');
  await join(diego, toSend);
  const [toPick] = (await rita.get(`/test/records/Order?collector_assigned=${camila}&step=2`)).body;
  const [toPack] = (await rita.get(`/test/records/Order?packer_assigned=${jonas}`)).body;
  // The staff is deleted only now, when each of them has an order in hand: one being picked, one
  // being packed and one in a run.
  for (const id of [camila, jonas, '7']) assert.equal((await rita.delete(`user/${id}/`)).status, 204);

  assert.equal((await stored(rita, 'Order', toPick.id)).step, await stepId(rita, 'pending_fulfillment'));
  const take = async (name: string, work: string, user: string, order: string) =>
    (await visitor.as(name)).patch(
      `store/order/${order}/`,
      document('Order', {}, { [work]: ['User', user] }),
    );
  // While the colleagues existed, the first two would be refused because someone else has the
  // order, and the third because it is already in a run.
  const answers = [
    await take('carlos', 'collector_assigned', '5', toPick.id),
    await take('paula', 'packer_assigned', '6', toPack.id),
    await join(await visitor.as('wesley'), toSend),
  ];
  assert.deepEqual(
    answers.map(({ status }) => status),
    [200, 200, 201],
  );
});

test('orders that a deleted driver has delivered leave the list of the others', async () => {
  const rita = await new Visitor().as('rita');
  const order = await firstIn(rita, 'pending_shipment');
  // The records are written directly, so the stop is complete while its run is still in progress
  // and the order has not left its step. Deleting the driver must then clear that step.
  const run = { user: '7', status: 'in_progress' };
  const { id } = (await rita.post('/test/records/Delivery', run)).body;
  await rita.post('/test/records/DeliveryLine', { delivery_list: id, order, status: 'complete' });
  await rita.delete('user/7/');
  assert.equal((await stored(rita, 'Order', order)).step, null);
});

test('an order is handed over at the counter once', async () => {
  const bia = await new Visitor().as('bia');
  const id = await firstIn(bia, 'awaiting_pickup');
  const pickup = document('Pickup', { recipient_taxvat: '529.982.247-25', notes: 'Nome: Ana' });
  // The second confirmation finds an order that has already been handed over and is refused with
  // 400.
  const statuses = [
    (await bia.post(`store/pickup/${id}/confirmation/`, pickup)).status,
    (await bia.post(`store/pickup/${id}/confirmation/`, pickup)).status,
  ];
  assert.deepEqual(statuses, [201, 400]);
  assert.notEqual(await firstIn(bia, 'awaiting_pickup'), id);
});

test('at the counter only the missing part of a total is paid', async () => {
  const bia = await new Visitor().as('bia');
  const waiting = (await bia.get('store/order/?filter[status]=awaiting_pickup')).body.data;
  // Looks for an order that already lacks part of its money, which its extra_data records as
  // missing_amount.
  const { id } = waiting.find(
    (order: { attributes: { extra_data: object } }) => 'missing_amount' in order.attributes.extra_data,
  );
  await bia.post(`store/pickup/${id}/confirmation/`, document('Pickup', { notes: 'Nome: Lúcia' }));
  const { body } = await bia.get(`store/transaction/?filter[order]=${id}`);
  // The last transaction captures just the missing 25, not the whole total again.
  assert.equal(body.data.at(-1).attributes.captured_amount, 25);
});

/**
 * A transaction as the tests below read it. What the customer has really paid is the captured
 * amount less the refund.
 */
interface Charge {
  id: string;
  attributes: { status: string; captured_amount: number; refund_amount: number };
}

// A row holds the means of payment, the title's wording, the share of the ordered quantity that is
// picked, and the amount missing afterwards. A card's hold still covers 1.1 times the goods, so
// nothing is missing. Twice the goods exceed it by 92.44.
for (const [means, goods, part, due] of [
  ['card', 'less', 0.5, undefined],
  ['card', 'a little more', 1.1, undefined],
  ['card', 'more than its hold', 2, 92.44],
  ['PIX', 'less', 0.5, undefined],
  ['PIX', 'more', 2, 112.44],
] as const)
  test(`who pays by ${means} and gets ${goods} pays for what there is in the bag`, async () => {
    const visitor = new Visitor();
    const [carlos, bia] = [await visitor.as('carlos'), await visitor.as('bia')];
    const id = await firstIn(
      carlos,
      'pending_fulfillment',
      '&filter[payment_method]=2&filter[shipping_method]=13',
    );
    const order = async () => (await bia.get(`store/order/${id}/`)).body.data.attributes;
    const charges = async (): Promise<Charge[]> =>
      (await bia.get(`store/transaction/?filter[order]=${id}`)).body.data;
    const paid = { hold_amount: 0, captured_amount: (await order()).total };
    // Turns the hold into money already captured for the ordered total, which is how PIX differs
    // here. It must happen before picking, because the total changes with the lines.
    if (means === 'PIX') await bia.patch(`/test/records/Transaction/${(await charges())[0]!.id}`, paid);

    const lines = (await carlos.get(`store/order-line/?filter[order]=${id}`)).body.data;
    for (const { id: line, attributes } of lines) {
      const picked = { quantity_fulfilled: attributes.quantity * part, collected: 1 };
      await carlos.patch(`store/order-line/${line}/`, document('OrderLine', picked));
    }
    const finish = async (who: Visitor, slug: string) => {
      const links: Links = { step: ['OrderStep', await stepId(who, slug)] };
      await who.patch(`store/order/${id}/`, document('Order', {}, links));
    };
    // Finishing the picking fixes the total and settles the charge. If money is missing, the last
    // charge stays pending until the pickup.
    await finish(carlos, 'finished_fulfillment');
    const { total, extra_data } = await order();
    assert.equal(extra_data.missing_amount, due);
    assert.equal((await charges()).at(-1)!.attributes.status, due ? 'pending' : 'success');

    await finish(await visitor.as('paula'), 'fulfillment_completed');
    await bia.post(`store/pickup/${id}/confirmation/`, document('Pickup', { notes: 'Nome: Rosa' }));
    // Adds up all charges, since a smaller total may lead to a refund and a larger one to a second
    // charge. Either way the sum must equal the final total.
    const amounts = (await charges()).map(
      ({ attributes }) => attributes.captured_amount - attributes.refund_amount,
    );
    assert.equal(amounts.reduce((sum, amount) => sum + amount, 0).toFixed(2), total.toFixed(2));
    assert.equal((await charges()).at(-1)!.attributes.status, 'success');
    // Once the order is handed over, nothing is missing and the entry is gone from extra_data.
    assert.equal((await order()).extra_data.missing_amount, undefined);
  });

test('boxes are counted by kind, and each has its label', async () => {
  const paula = await new Visitor().as('paula');
  const order = await firstIn(paula, 'packing_fulfillment');
  const box = document('Box', { code: '48029' }, { order: ['Order', order], user: ['User', '6'] });
  const { id } = (await paula.post('store/box/', box)).body.data;
  assert.equal((await paula.post('store/box/', box)).body.data.id, id, 'one packing for an order');
  for (const type of ['regular', 'frozen', 'regular'])
    await paula.post('store/box-line/', document('BoxLine', { type }, { box_list: ['Box', id] }));
  // The totals are counted from the box lines by type: two regular, one frozen and no fragile.
  const { attributes } = (await paula.get(`store/box/?filter[order__id]=${order}`)).body.data[0];
  assert.deepEqual([attributes.total_regular, attributes.total_frozen, attributes.total_fragile], [2, 1, 0]);

  // Labels come as a PDF and not as JSON, so this uses the bare fetch with the full path and reads
  // the answer as text.
  const labels = await (await paula.fetch('GET', `/api/store/order/${order}/print_box_label/`)).text();
  assert.match(labels, /^%PDF-1\.4/);
  // The space after "/Page" keeps the "/Pages" node from being counted. Three boxes give three
  // pages.
  assert.equal(labels.match(/\/Type \/Page /g)?.length, 3);
});
