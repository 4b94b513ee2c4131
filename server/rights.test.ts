/*
 * Checks who may do what, by trying it. Two tables list, per address, the initials of the callers
 * who are let in; `letIn` sends the requests as all seven callers and builds the same text from
 * the statuses, so that a table row and the result compare directly. A further test holds the
 * tables against the routes outside the back office, so that a new one cannot be left out. The
 * tests after it follow single rules that depend on the owner of a record, its state or the
 * settings.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { EXTENSIONS } from './actions/index.ts';
import { SCHEMA, SEED } from './shop.ts';
import { document, Visitor } from './client.testing.ts';
import { BACK_OFFICE_TYPES } from './types/back-office/index.ts';
import { TYPES } from './types/index.ts';

const visitor = new Visitor();

/**
 * The order here is the order of the initials in both tables: `letIn` appends them as it goes
 * through this object, and `AR` would not equal `RA`.
 */
const CALLERS = {
  /** Collector, packer, driver, behind the counter. */
  C: await visitor.as('carlos'),
  P: await visitor.as('paula'),
  D: await visitor.as('diego'),
  B: await visitor.as('bia'),
  /** Customer, superuser, visitor. */
  A: await visitor.as('ana'),
  R: await visitor.as('rita'),
  V: visitor,
};

/**
 * The callers who are let in, by type of record. A record that can have an owner belongs to Ana, a run to Diego.
 * Callers who can own records may list them, and see only their own.
 */
const RECORDS = `
                              list     read     create   change   remove
user                          R        CPDBAR   R        AR       R
group                         R        CPDBAR   R        R        R
permission                    R        CPDBAR   -        -        -
content_type                  R        CPDBAR   -        -        -
address                       CPDBAR   PDBAR    CPDBAR   AR       AR
media                         R        CPDBARV  CPDBARV  R        R
core_email                    R        R        R        R        R
core_config                   R        R        R        R        -
core_config_group             R        R        R        R        -
core_config_input             R        R        R        R        R
core_website                  R        R        R        R        R
cms/page                      CPDBARV  CPDBARV  R        R        R
cms/page-category             R        CPDBARV  R        R        R
cms/block                     R        CPDBARV  R        R        R
cms/menu                      R        R        R        R        R
cms/menu_item                 R        R        R        R        R
cms/form                      CPDBR    CPDBARV  R        R        R
cms/form-field                CPDBR    CPDBARV  R        R        R
cms/form-action               CPDBR    CPDBARV  R        R        R
cms/form-submit               CPDBR    CPDBR    CPDBARV  R        R
store/product                 CPDBARV  CPDBARV  R        R        R
store/category                CPDBARV  CPDBARV  R        R        R
store/warehouse               CPDBARV  CPDBARV  R        R        R
store/inventory               CPDBARV  CPDBARV  R        R        R
store/product-images          R        CPDBARV  R        R        R
store/product-favorite        CPDBAR   A        CPDBAR   A        A
store/product-tag             R        R        R        R        R
store/product-options         R        CPDBARV  R        R        R
store/option                  R        CPDBARV  R        R        R
store/product-options-link    R        R        R        R        R
store/product-addon-link      R        R        R        R        R
store/product-type            R        R        R        R        R
store/product-attribute       R        R        R        R        R
store/discount/catalog-rule   R        R        R        R        R
integrator/remote_product     R        R        -        -        -
store/cart                    CPDBAR   AR       CPDBARV  AR       AR
store/cart-item               AR       AR       AR       AR       AR
store/cart-term               R        R        R        R        R
store/cart-contract-period    R        R        R        R        R
store/discount/cart-rule      R        R        R        R        R
store/origin                  R        CPDBAR   R        R        R
store/shipping-method         CPDBARV  CPDBARV  R        R        R
store/store-postal-code-range R        CPDBARV  R        R        R
store/booking-rules           R        R        R        R        R
store/booking-slot            CPDBAR   CPDBAR   R        R        R
store/payment                 CPDBAR   CPDBAR   R        R        R
pix/integration               R        R        R        R        R
pix/transaction               R        R        -        -        -
store/credit-card             CPDBAR   A        CPDBAR   A        A
store/transaction             CPDBAR   DBAR     -        -        -
store/bank                    R        R        R        R        R
store/order                   CPDBAR   CPDBAR   -        CPR      -
store/order-line              CR       CPAR     CR       CR       -
store/order-step              CPDBR    CPDBR    -        -        -
fraud-consultation/consultation R      R        R        R        R
fraud-consultation/method     R        R        R        R        R
store/box                     PDBR     PDBR     PR       R        R
store/box-line                R        PDBR     PR       R        R
store/pickup                  BR       BR       BR       R        R
store/delivery                DR       DR       DR       DR       -
store/delivery-line           DR       DR       DR       DR       DR
`;

/** The callers who are let in, by action. */
const ACTIONS = `
CPDBARV GET core_init
CPDBARV GET google-recaptcha/site-key
CPDBARV GET speed-test
CPDBARV GET cms/vars.css
CPDBARV GET cms/page/get_home
CPDBARV GET cms/page/get_mobile_home
CPDBARV GET cms/page/home/get_page
CPDBARV POST token
CPDBARV POST user/sign-up
CPDBARV POST user/username_email_check
CPDBARV POST user/forget-password
CPDBARV POST user/validate_code
CPDBARV POST user/reset-password
-       POST social-network/social-account/sign_google_account
-       POST social-network/social-account/sign_facebook_account
CPDBAR  PATCH user/change_pass
CPDBAR  GET userpermissions
CPDBARV GET address/04010100/postal_code
DR      GET address/102/geocode
CPDBR   GET cms/form/1/report
CPDBARV GET store/product/search
CPDBARV GET store/product/autocomplete
CPDBARV GET store/product/bestsellers
CPDBARV GET store/product/mlt/101
CPDBARV GET store/product/101/addons
CPDBARV GET store/product/101/options
CPDBARV GET store/product/101/get_by_barcode
CPDBAR  GET store/product/user_bought
CPDBAR  GET store/product/favorites
R       GET store/product/101/create_update_inventory
R       GET store/discount/catalog-rule/discount_options
R       GET store/discount/cart-rule/discount_options
R       GET store/discount/cart-rule/discount_options_items
R       GET financial-consultation/method/reprove_options
R       GET financial-consultation/tags/reprove_options
CPDBARV GET store/warehouse/all
CPDBARV GET store/warehouse/04010100/available_zip
CPDBARV GET store/warehouse/-23,5;-46,6/available_geo
CPDBARV GET store/shipping-method/04010100/postal_code_availability
CPDBARV GET store/cart/a-token/by_token
A       GET store/cart/9/complete_order
CPDBAR  POST store/booking-slot/create_all_booking_slots
A       PATCH store/credit-card/ccv_check
CR      PATCH store/order-line/9/cancel
CR      POST store/order-line/9/replace
PR      GET store/order/9/print_box_label
BR      POST store/pickup/9/confirmation
DR      POST store/delivery/9/start_deliveries
DR      PATCH store/delivery-line/9/complete
DR      PATCH store/delivery-line/9/problem
`;

/** Records of which the shop has none at its start, or none that can still be changed. */
const SAMPLES = {
  FormSubmitted: { form: '1', data: {} },
  Cart: { user: '2', token: 'a-token', payment_method_extra_data: {} },
  CartItem: { cart: '9', product: '101', quantity: 1 },
  CartContractPeriod: {},
  Order: { user: '2', step: '2', warehouse: '1', payment_method: '3', extra_data: {} },
  OrderLine: { order: '9', product: '101', quantity: 1, quantity_fulfilled: 0 },
  TransactionPix: {},
  FraudConsultation: {},
  FraudConsultationMethod: {},
  Pickup: { order: '9' },
  Delivery: { user: '7', status: 'draft' },
  DeliveryLine: { order: '9', delivery_list: '9', status: 'draft' },
};

/**
 * Splits at runs of spaces, so a cell cannot be left empty and nobody is written `-`. The row of
 * `user` becomes ['user', 'R', 'CPDBAR', 'R', 'AR', 'R'].
 */
const rowsOf = (table: string) =>
  table
    .trim()
    .split('\n')
    .map((row) => row.split(/ +/));

/** The initials of the callers whom the server lets in. Each caller has their own copy of the shop. */
async function letIn(asks: readonly [method: string, path: string][]): Promise<string[]> {
  const admitted = asks.map(() => '');
  for (const [initial, who] of Object.entries(CALLERS)) {
    const caller = who.anew();
    for (const [type, values] of Object.entries(SAMPLES))
      await caller.post(`/test/records/${type}`, { id: '9', ...values });
    // The requests of a caller run in turn on the same copy of the shop, so their order matters: a
    // DELETE sent before the PATCH would leave a 404 that reads as a refusal.
    for (const [at, [method, path]] of asks.entries()) {
      const { status } = await caller.fetch(
        method,
        `/api/${path}`,
        method === 'GET' ? undefined : bodyFor(path),
      );
      // Without this check a crash would pass for admission, as it is none of the three refusals
      // below.
      assert.ok(status < 500, `${method} ${path} as ${initial}`);
      // A 400 counts as let in: the caller got past the rights, and only the contents of the bare
      // body were wrong. A 404 is a refusal, since that is the answer for records that the caller
      // may not read. The records asked for must therefore exist, or those who are admitted would
      // look refused.
      if (![401, 403, 404].includes(status)) admitted[at] += initial;
    }
  }
  return admitted.map((names) => names || '-');
}

function bodyFor(path: string) {
  const kind = SCHEMA.above(path);
  const type = kind?.info.ownType ?? kind?.name ?? '';
  // A cart item must name Ana's cart. Its owner is found through `cart.user`, and without a cart
  // it would have none, which the rights treat as open to everybody, where the table expects only
  // `AR`.
  const sent = document(
    type,
    { username: '52998224725' },
    type === 'CartItem' ? { cart: ['Cart', '9'] } : {},
  );
  return { data: { id: '1', ...sent.data } };
}

for (const [endpoint, ...expected] of rowsOf(RECORDS).slice(1)) {
  test(`${endpoint} is open to those who need it`, async () => {
    const { name } = SCHEMA.above(endpoint!)!;
    const rows = [...(SEED.get(name)?.values() ?? [])];
    // Ana is user 2, and a record of hers shows what an owner may do. The user type is matched by
    // `id`, as her own record is the one that belongs to her. Types without a match use their
    // first record.
    const anas = rows.find(({ id, user }) => user === '2' || id === '2') ?? rows[0];
    // Types in `SAMPLES` use the record 9 that `letIn` makes; all others need at least one record
    // in the seed, or there is no id to ask for.
    const record = `${endpoint}/${name in SAMPLES ? '9' : anas!.id}`;
    // Cart items are listed for one cart. Number 9 is Ana's, so only she and the superuser are let
    // in.
    const list = name === 'CartItem' ? `${endpoint}?filter[cart]=9` : endpoint!;
    // The requests stand in the order of the table's columns, with DELETE last because the others
    // need the record.
    assert.deepEqual(
      await letIn([
        ['GET', list],
        ['GET', record],
        ['POST', endpoint!],
        ['PATCH', record],
        ['DELETE', record],
      ]),
      expected,
    );
  });
}

// Each action gets a call of `letIn` to itself, and so fresh shops: one that completes or cancels
// something cannot spoil the next.
for (const [expected, method, path] of rowsOf(ACTIONS))
  test(`${method} ${path} is open to those who need it`, async () =>
    assert.deepEqual(await letIn([[method!, path!]]), [expected]));

test('every address is asked above, but for the back office', () => {
  // POST and PATCH are listed for every type, so that actions which extensions put at those plain
  // addresses count as asked too.
  const asked = [
    ...rowsOf(RECORDS).flatMap(([path]) => [`GET ${path}`, `POST ${path}`, `PATCH ${path}/9`]),
    ...rowsOf(ACTIONS).map(([, ...ask]) => ask.join(' ')),
  ];
  const plain = Object.entries(TYPES).filter(([type]) => !Object.hasOwn(BACK_OFFICE_TYPES, type));
  const routes = [
    ...plain.map(([, { endpoint }]) => `GET ${endpoint}`),
    ...EXTENSIONS.flatMap(({ actions = {} }) => Object.keys(actions)),
  ];
  // Turns a route into a pattern: `GET address/:code{[0-9]{8}}/postal_code` becomes `^GET
  // address/[^/]+/postal_code$`, which matches the row with 04010100. The greedy `.*` runs to the
  // last brace, so the inner `{8}` goes too.
  const pattern = (route: string) => new RegExp(`^${route.replace(/:\w+({.*})?/g, '[^/]+')}$`);
  assert.deepEqual(
    routes.filter((route) => !asked.some((ask) => pattern(route).test(ask))),
    [],
  );
});

test("drivers see each other's runs, and change only their own", async () => {
  const shop = new Visitor();
  const [diego, wesley] = [await shop.as('diego'), await shop.as('wesley')];
  const post = (type: string, values: object) => shop.post(`/test/records/${type}`, { id: '9', ...values });
  await post('Delivery', { user: '7', status: 'draft' });
  await post('DeliveryLine', { order: '5025', delivery_list: '9', status: 'draft' });
  const stop = document('DeliveryLine', {}, { order: ['Order', '5026'], delivery_list: ['Delivery', '9'] });
  // The run belongs to user 7, Diego. Wesley gets 403 and not 404, because every driver may read
  // every run and only the change is refused. For a stop, the driver is found through
  // `delivery_list.user`.
  for (const [method, path, sent] of [
    ['PATCH', 'delivery/9', document('Delivery', { position_index: 1 })],
    ['POST', 'delivery-line', stop],
    ['POST', 'delivery/9/start_deliveries', document('Delivery', {})],
    ['PATCH', 'delivery-line/9/complete', document('DeliveryLine', {})],
    ['DELETE', 'delivery-line/9', undefined],
  ] as const)
    assert.equal((await wesley.ask(method, `store/${path}/`, sent)).status, 403, path);
  assert.equal((await wesley.get('store/delivery/9/')).status, 200);
  // The same body that was refused to Wesley passes for Diego, so the refusal hung on the caller
  // alone.
  assert.equal((await diego.post('store/delivery-line/', stop)).status, 201);
});

test('of an order each group changes its own part, and unchanged parts come along', async () => {
  const shop = new Visitor();
  const staff = { carlos: await shop.as('carlos'), paula: await shop.as('paula') };
  const [collecting, packing] = ['5034', '5030'];
  const user = (id: string): [string, string] => ['User', id];
  const step = (id: string): [string, string] => ['OrderStep', id];
  const DELETED: [string, string] = ['Address', '9'];
  // Carlos is user 5 and Paula user 6. A collector may take an order for himself, not for user 12,
  // and may not touch the packer, the driver or step 5; a `step` of null is a change like any
  // other. The refused rows of an order come before its accepted one, so each is tried on an order
  // that is still as it was.
  for (const [who, order, links, status] of [
    ['paula', collecting, { collector_assigned: user('6') }, 403],
    ['paula', collecting, { step: step('2') }, 403],
    ['paula', collecting, { step: step('5') }, 403],
    ['carlos', collecting, { collector_assigned: user('12') }, 403],
    ['carlos', collecting, { packer_assigned: user('5') }, 403],
    ['carlos', collecting, { deliveryman_assigned: user('5') }, 403],
    ['carlos', collecting, { step: step('5') }, 403],
    ['carlos', collecting, { step: null }, 403],
    ['carlos', collecting, { step: step('2'), collector_assigned: user('5'), packer_assigned: null }, 200],
    ['carlos', packing, { packer_assigned: user('5') }, 403],
    ['paula', packing, { step: step('5'), packer_assigned: user('6'), shipping_address: DELETED }, 200],
  ] as const) {
    const answer = await staff[who].patch(`store/order/${order}/`, document('Order', {}, links));
    assert.equal(answer.status, status, `${who} ${JSON.stringify(links)}`);
  }
});

test('collectors take and change orders as far as the settings let them', async () => {
  const shop = new Visitor();
  const [carlos, rita] = [await shop.as('carlos'), await shop.as('rita')];
  const take = (who: Visitor) =>
    who.patch('store/order/5034/', document('Order', {}, { collector_assigned: ['User', '5'] }));
  await shop.patch('/test/settings/store_manager_config', {
    allow_pick_collect: false,
    allow_order_changes: false,
  });
  // The settings bind the collector but not the superuser. Rita's save also makes Carlos the
  // collector of the order, before the changes below are tried.
  assert.deepEqual([(await take(carlos)).status, (await take(rita)).status], [403, 200]);

  const oat = document('OrderLine', {}, { order: ['Order', '5034'], product: ['Product', '402'] });
  assert.equal((await carlos.post('store/order-line/', oat)).status, 403);
  // With changes switched off, a line is collected in full or not at all: 12 pieces pass, while 13
  // and a collected 2 are refused. Marking it as not found stays possible, and it can still be
  // collected afterwards, as the last two rows run on the same record.
  for (const [marks, status] of [
    [{ cancelled: 1 }, 403],
    [{ replaced: 1 }, 403],
    [{ quantity_fulfilled: 13 }, 403],
    [{ quantity_fulfilled: 2, collected: 1 }, 403],
    [{ not_found: 1 }, 200],
    [{ quantity_fulfilled: 12, collected: 1 }, 200],
  ] as const) {
    const saved = await carlos.patch('store/order-line/503404/', document('OrderLine', marks));
    assert.equal(saved.status, status, JSON.stringify(marks));
  }
});

test('customers see, link and make only what is their own', async () => {
  const ana = await new Visitor().as('ana');
  // Asking for the addresses of user 5 is no error: lists leave out what the caller may not list,
  // and so the count is 0.
  const foreign = await ana.get('address/?filter[user]=5');
  assert.equal(foreign.body.meta.pagination.count, 0);

  const link = document('User', {}, { default_shipping_address: ['Address', '105'] });
  assert.equal((await ana.patch('user/2/', link)).status, 400);
  // A driver can read the address.
  const bill = document('User', {}, { default_billing_address: ['Address', '102'] });
  // Being allowed to read a record is not enough to link it: Diego is refused with address 102,
  // and Ana, whose it is, passes with the same link.
  assert.equal((await (await ana.as('diego')).patch('user/7/', bill)).status, 400);
  assert.equal((await ana.patch('user/2/', bill)).status, 200);

  const gift = document('Address', { city: 'Santos' }, { user: ['User', '2'] });
  const { id } = (await ana.post('address/', gift)).body.data;
  // Naming another owner is passed over without an error: the answer still shows user 2.
  const moved = await ana.patch(`address/${id}/`, document('Address', {}, { user: ['User', '5'] }));
  assert.equal(moved.body.data.relationships.user.data.id, '2');
});

// The ids are those of the callers. The request names user 7, and the record must come back with
// the id of whoever sent it.
for (const [who, id, type, path] of [
  ['paula', '6', 'Box', 'store/box/'],
  ['bia', '8', 'Pickup', 'store/pickup/'],
] as const)
  test(`${who} makes no ${type} in a colleague's name`, async () => {
    const caller = await new Visitor().as(who);
    const order = (await caller.get('store/order/?filter[step__slug]=packing_fulfillment')).body.data[0].id;
    const { data } = (
      await caller.post(path, document(type, {}, { order: ['Order', order], user: ['User', '7'] }))
    ).body;
    assert.equal(data.relationships.user.data.id, id);
  });

test('what customers write about themselves follows the rules of the sign-up', async () => {
  const ana = await new Visitor().as('ana');
  const stranger = '15350946056';
  // Sign-in takes a user name or an e-mail in one field, so an e-mail made of digits only could
  // pass for somebody's user name. 2000-02-31 has the right form but is no day in the calendar,
  // and objects are refused where text is due.
  for (const wrong of [
    { email: stranger },
    { username: null },
    { first_name: { a: 1 } },
    { phone: { a: 1 } },
    { dob: '2000-02-31' },
    { dob: '21/08' },
  ])
    assert.equal((await ana.patch('user/2/', document('User', wrong))).status, 400, JSON.stringify(wrong));

  // A guest account has a `username` that no sign-up would accept, and the app sends it with every save.
  const visitor = await ana.as('visita');
  const sent = document('User', { username: 'guest_4f7a21', first_name: 'Lia' });
  assert.equal((await visitor.patch('user/4/', sent)).status, 200);
});

test('who is blocked is out, also with a token from before', async () => {
  const visitor = new Visitor();
  const ana = await visitor.as('ana');
  await visitor.patch('/test/records/User/2', { is_active: false });
  // The token was given out before the block, so this passes only if the record of the user is
  // looked at again when the request comes.
  assert.equal((await ana.get('user/2/')).status, 401);
  const sent = { username_or_email: 'ana@example.org', password: 'mercado' };
  assert.equal((await visitor.post('token/', sent)).status, 400);
});

test("who has left the staff reads no customer's orders, though still in a group", async () => {
  const diego = await new Visitor().as('diego');
  const order = 'store/order/5025/?include=shipping_address';
  assert.equal((await diego.get(order)).status, 200);
  // The groups stay as they are, so the right has to hang on `is_staff`. The order then answers
  // 404 as if it did not exist, and the list leaves it out instead of being refused.
  await diego.patch('/test/records/User/7', { is_staff: false });
  assert.equal((await diego.get(order)).status, 404);
  assert.equal((await diego.get('store/order/')).body.meta.pagination.count, 0);
});

test('settings that would keep every phone from starting are refused', async () => {
  const rita = await new Visitor().as('rita');
  assert.equal((await rita.post('core_config/', document('core_config', { name: 'x' }))).status, 400);
  assert.equal((await rita.get('core_init/')).status, 200);
});

test('nobody can make themselves staff, and passwords are never answered', async () => {
  const ana = await new Visitor().as('ana');
  // The forbidden marks travel with an allowed change. The phone number is saved, the marks and
  // the group are passed over, and the save does not fail as a whole.
  const sent = document('User', {
    is_superuser: true,
    is_staff: true,
    password: 'outra-senha',
    phone: '123',
  });
  const { body } = await ana.patch('user/2/?include=groups', {
    data: { ...sent.data, relationships: { groups: { data: [{ type: 'Group', id: '1' }] } } },
  });
  const { phone, is_staff, is_superuser } = body.data.attributes;
  assert.deepEqual([phone, is_staff, is_superuser], ['123', false, false]);
  assert.deepEqual(body.data.relationships.groups.data, []);
  assert.ok(!JSON.stringify(body).includes('password'));
  const rita = await ana.as('rita');
  // Even a superuser may not filter by the password: trying one letter after another would spell
  // out the stored text by who is listed.
  assert.equal((await rita.get('user/?filter[password__icontains]=a')).status, 400);
  // Reads the stored text past the usual rules, to prove that the search box does not look in it:
  // `ana@` finds one user, the stored text none.
  const { password } = (await ana.get('/test/records/User/2')).body;
  const found = async (text: string) => (await rita.get(`user/?search=${text}`)).body.data.length;
  assert.deepEqual([await found('ana@'), await found(password)], [1, 0]);
});
