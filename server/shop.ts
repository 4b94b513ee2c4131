import { EXTENSIONS } from './actions/index.ts';
import { Schema } from './schema.ts';
import { BACK_OFFICE_SEEDS } from './seed/back-office/index.ts';
import { CORE_SEED } from './seed/core.ts';
import { FORMS_SEED } from './seed/forms.ts';
import { ORDERS_SEED } from './seed/orders.ts';
import { PAGES_SEED } from './seed/pages.ts';
import { STORE_SEED } from './seed/store.ts';
import { TYPES, type TypeName } from './types/index.ts';
import type { Row, Seed, Tables } from './world.ts';

/** The records with which every copy of the shop starts. */
export const SEED = join([CORE_SEED, PAGES_SEED, FORMS_SEED, STORE_SEED, ORDERS_SEED, ...BACK_OFFICE_SEEDS]);

export const SCHEMA = new Schema(TYPES, EXTENSIONS, SEED);

function join(seeds: Seed[]): Tables {
  const tables: Tables = new Map();
  for (const [type, rows] of seeds.flatMap((seed) => Object.entries(seed) as [TypeName, Row[]][])) {
    const table = tables.get(type) ?? new Map<string, Row>();
    tables.set(type, table);
    for (const row of rows) {
      if (table.has(row.id)) throw new Error(`Two records are ${type} ${row.id}`);
      Object.values(row).forEach(freeze);
      table.set(row.id, row);
    }
  }
  return tables;
}

/** All copies of the shop share the lists and objects inside records, so these must not be changed in place. */
function freeze(value: unknown): void {
  if (typeof value !== 'object' || value === null || Object.isFrozen(value)) return;
  Object.freeze(value);
  Object.values(value).forEach(freeze);
}
