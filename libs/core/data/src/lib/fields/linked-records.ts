import { fieldOptionsOf, type FieldOptions } from '@qov/core/decorator';
import type { DataStore } from '../data-store';
import type { AbstractModel, ModelClass } from '../models/abstract.model';
import type { LinkDeclaration } from './declarations';
import { RECORD_STATE } from './record-state';

export const isRecord = (value: unknown): value is AbstractModel =>
  typeof value === 'object' && value !== null && RECORD_STATE in value;

/** The class that a field's options name, by itself or by its registry key. */
export function modelOfField(store: DataStore, { model }: FieldOptions): ModelClass | undefined {
  return typeof model === 'string' ? store.modelOfType(model) : (model as ModelClass | undefined);
}

/** Turns a value that is put into a link (a record, its id, its values, or a list of these) into records. */
export function linkedRecords(
  store: DataStore,
  owner: ModelClass,
  link: LinkDeclaration,
  value: unknown,
): unknown {
  if (Array.isArray(value))
    return value.every(isRecord) ? value : value.map((one) => linkedRecords(store, owner, link, one));
  if (value === null || value === undefined || isRecord(value)) return value;
  const { propertyName, relationship, model } = link;
  const field = fieldOptionsOf(owner).get(propertyName);
  // Links between classes that import each other declare no class; their relationship is named after the type.
  const typeName = relationship.replace(/(?:^|_)(\w)/g, (_, letter: string) => letter.toUpperCase());
  const related = (field && modelOfField(store, field)) ?? model?.() ?? store.modelOfType(typeName);
  if (!related)
    throw new Error(`"${propertyName}" of ${owner.type} takes records, for its class is not known`);
  return store.createRecord(related, typeof value === 'object' ? { ...value } : { id: String(value) });
}
