import type { TypeInfo } from '../world.ts';
import { BACK_OFFICE_TYPES } from './back-office/index.ts';
import { CORE_TYPES } from './core.ts';
import { ORDER_TYPES } from './orders.ts';
import { STORE_TYPES } from './store.ts';

const TABLES = { ...CORE_TYPES, ...STORE_TYPES, ...ORDER_TYPES, ...BACK_OFFICE_TYPES };

/** Every type of record, by the name that answers carry. */
export type TypeName = keyof typeof TABLES;

/** Fields that hold the id of another record. */
export type LinkName<T extends TypeName> = (typeof TABLES)[T] extends { one: infer Links }
  ? keyof Links & string
  : never;

export const TYPES: Record<TypeName, TypeInfo<TypeName>> = TABLES;

export const isTypeName = (name: string): name is TypeName => Object.hasOwn(TYPES, name);
