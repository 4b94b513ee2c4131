import type { ModelClass } from '../models/abstract.model';
import type { Converter } from './converters';
import { RECORD_STATE, type HasRecordState } from './record-state';

/** A relationship that a model class declares with `BelongsTo` or `HasMany`. */
export interface LinkDeclaration {
  /** The property of the model class that holds the linked records. */
  propertyName: string;
  /** The relationship's name at the server. */
  relationship: string;
  /** The class to build when the registry has none for the type that the server has sent. */
  model?: () => ModelClass;
  /** The server keeps this list by itself: a save must not replace it by the records that the app has loaded. */
  keptByServer?: boolean;
}

export interface Declarations {
  attributes: Map<string, Converter | undefined>;
  belongsTo: LinkDeclaration[];
  hasMany: LinkDeclaration[];
}

const declarations = new WeakMap<object, Declarations>();

/** The fields that a model class declares, with those of its base classes. */
export function declarationsOf(model: object): Declarations {
  let own = declarations.get(model);
  if (!own) {
    const base = Object.getPrototypeOf(model) as object | null;
    const inherited =
      typeof base === 'function' && base !== Function.prototype ? declarationsOf(base) : undefined;
    own = {
      attributes: new Map(inherited?.attributes),
      belongsTo: [...(inherited?.belongsTo ?? [])],
      hasMany: [...(inherited?.hasMany ?? [])],
    };
    declarations.set(model, own);
  }
  return own;
}

function defineAttribute(prototype: object, name: string): void {
  // `id` has its own accessor (`RecordId`); declaring it as an attribute only puts it into the form.
  if (name === 'id') return;
  Object.defineProperty(prototype, name, {
    configurable: true,
    enumerable: true,
    get(this: HasRecordState) {
      return this[RECORD_STATE].attribute(name);
    },
    set(this: HasRecordState, value: unknown) {
      this[RECORD_STATE].setAttribute(name, value);
    },
  });
}

function defineLink(prototype: object, name: string): void {
  Object.defineProperty(prototype, name, {
    configurable: true,
    enumerable: true,
    get(this: HasRecordState) {
      return this[RECORD_STATE].link(name);
    },
    set(this: HasRecordState, value: unknown) {
      this[RECORD_STATE].setLink(name, value);
    },
  });
}

/** The accessor behind every record's `id`. */
export function RecordId() {
  return (prototype: object, name: string): void => {
    Object.defineProperty(prototype, name, {
      configurable: true,
      enumerable: true,
      get(this: HasRecordState) {
        return this[RECORD_STATE].id;
      },
      set(this: HasRecordState, id: string | null | undefined) {
        this[RECORD_STATE].id = id;
      },
    });
  };
}

/** An attribute of the record. Without a converter it stays as the server sends it. */
export function Attribute(converter?: Converter) {
  return (prototype: object, name: string): void => {
    declarationsOf(prototype.constructor).attributes.set(name, converter);
    defineAttribute(prototype, name);
  };
}

/** A link to one record. */
export function BelongsTo(model?: () => ModelClass, relationship?: string) {
  return linkDecorator('belongsTo', model, relationship);
}

/** A link to a list of records. */
export function HasMany(
  model?: () => ModelClass,
  relationship?: string,
  options: Pick<LinkDeclaration, 'keptByServer'> = {},
) {
  return linkDecorator('hasMany', model, relationship, options);
}

function linkDecorator(
  kind: 'belongsTo' | 'hasMany',
  model?: () => ModelClass,
  relationship?: string,
  options?: Pick<LinkDeclaration, 'keptByServer'>,
) {
  return (prototype: object, propertyName: string): void => {
    const links = declarationsOf(prototype.constructor)[kind];
    const declared = { propertyName, relationship: relationship ?? propertyName, model, ...options };
    const place = links.findIndex((link) => link.propertyName === propertyName);
    if (place < 0) links.push(declared);
    else links[place] = declared;
    defineLink(prototype, propertyName);
  };
}

/** Gives a record that was read through a related class the attributes and links of its own type's class. */
export function followOwnClass(record: HasRecordState, own: ModelClass): void {
  const { attributes, belongsTo, hasMany } = declarationsOf(own);
  const state = record[RECORD_STATE];
  state.ownClass = own;
  state.converters = attributes;
  const prototype = Object.getPrototypeOf(record) as object;
  for (const name of attributes.keys()) if (!(name in record)) defineAttribute(prototype, name);
  for (const { propertyName } of [...belongsTo, ...hasMany])
    if (!(propertyName in record)) defineLink(prototype, propertyName);
}

/**
 * Makes an attribute that the class does not declare readable on its records. Returns false when
 * the class has another member of that name, which the server must not replace.
 */
export function keepUndeclaredAttribute(record: object, name: string): boolean {
  if (name in record) return false;
  defineAttribute(Object.getPrototypeOf(record) as object, name);
  return true;
}
