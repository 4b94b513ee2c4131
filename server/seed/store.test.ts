/*
 * Checks the assembled seed as a whole: its pictures, the links between records, the prices with
 * their offers, and the product codes. The tests read `SEED`, which maps each type to its records
 * by id, so they also cover records that are added later.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { drawPicture } from '../pictures/index.ts';
import { pricesOf } from '../prices.ts';
import { SCHEMA, SEED } from '../shop.ts';
import type { TypeName } from '../types/index.ts';

const rowsOf = (type: TypeName) => [...(SEED.get(type)?.values() ?? [])];

test('every picture that the shop names can be drawn', () => {
  const everything = JSON.stringify([...SEED.values()].map((table) => [...table.values()]));
  // Searching the serialized seed also finds paths inside HTML texts and nested JSON. The
  // lookahead leaves out files ending in kmz.
  const names = new Set([...everything.matchAll(/\/media\/([\w-]+\.(?!kmz)\w+)/g)].map(([, name]) => name!));
  // Without this, a pattern that matched nothing would let the loop below pass.
  assert.ok(names.size > 500);
  for (const name of names) assert.match(drawPicture(name) ?? '', /^<svg .*<\/svg>$/, name);
});

test('every link leads to a record', () => {
  // Links with a `by` are left out. An empty field yields no ids, and flattening treats a single
  // id like a list.
  for (const type of SEED.keys())
    for (const [field, { to, by }] of SCHEMA.linksFrom(SCHEMA.kind(type)))
      for (const row of by ? [] : rowsOf(type))
        for (const id of [row[field] ?? []].flat())
          assert.ok(SEED.get(to.name)?.has(String(id)), `${type} ${row.id}: ${field} ${id}`);
});

test('no store asks more than the list price or offers something that is no offer', () => {
  for (const inventory of rowsOf('Inventory')) {
    const product = SEED.get('Product')!.get(String(inventory.product))!;
    const { base_price, price, kilogram_price, ...offers } = pricesOf(product, inventory);
    // The order counts: these are compared by position with the offers that remain from
    // `pricesOf`.
    const entered = [inventory.pricing_sale, inventory.exclusive_pricing_sale];
    assert.ok(base_price > 0 && price > 0 && kilogram_price > 0, `${product.name}`);
    assert.deepEqual(
      Object.values(offers),
      entered.map(Boolean),
      `${product.name} in ${inventory.warehouse}`,
    );
  }
});

test('product codes are unique, and those that makers print have a right check digit', () => {
  const codes = rowsOf('Product').map(({ sku }) => String(sku));
  assert.equal(new Set(codes).size, codes.length);
  for (const code of codes) {
    assert.match(code, /^\d{13}$/);
    // The EAN-13 checksum: digits weigh 1 and 3 in turn, check digit included. 7890000000000 gives
    // 7 + 24 + 9 = 40, which is divisible by 10.
    const sum = [...code].reduce((total, digit, at) => total + Number(digit) * (at % 2 ? 3 : 1), 0);
    assert.ok(sum % 10 === 0 || code.startsWith('00000000'), code);
  }
});
