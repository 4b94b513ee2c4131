/*
 * Builds the body of a JSON:API save: the links to send become identifiers, which are then joined
 * to the attributes and to the record's own type and id.
 */
import type { AbstractModel, Sent } from '@qov/core/data';
import type { ResourceIdentifier } from './document';

export type Relationships = Record<string, { data: ResourceIdentifier | ResourceIdentifier[] | null }>;

const identify = (record: AbstractModel): ResourceIdentifier => ({
  type: record.modelClass.type,
  id: record.id,
});

/** The `relationships` member of a save; undefined when there are no links to send. */
export function relationshipsOf(record: AbstractModel, links: Sent['links']): Relationships | undefined {
  const { belongsTo, hasMany } = record;
  const relationships: Relationships = {};
  let hasLinks = false;
  for (const { propertyName, relationship } of belongsTo) {
    const related = links.get(propertyName) as AbstractModel | null | undefined;
    // Undefined means that this save doesn't touch the link, whereas null is sent on and empties
    // it.
    if (related === undefined) continue;
    hasLinks = true;
    if (related === null) relationships[relationship] = { data: null };
    else if (related.id) {
      const { type } = related.ownClass;
      // A relationship "city" to a type "City" takes the type from ownClass; under any other name
      // it keeps the one that identify reads from modelClass.
      const isNamedAfterType = relationship === type.toLowerCase();
      relationships[relationship] = { data: { ...identify(related), ...(isNamedAfterType && { type }) } };
    }
  }
  for (const { propertyName, relationship, keptByServer } of hasMany) {
    const list = links.get(propertyName) as AbstractModel[] | undefined;
    if (!Array.isArray(list) || keptByServer) continue;
    hasLinks = true;
    // Related records without an id are left out, as there is nothing to identify them by. An
    // empty list is still sent, as [].
    relationships[relationship] = { data: list.filter((related) => related.id).map(identify) };
  }
  return hasLinks ? relationships : undefined;
}

export function saveDocument(record: AbstractModel, { attributes }: Sent, relationships?: Relationships) {
  // An empty id becomes undefined, which JSON.stringify drops, so a new record is sent without
  // one.
  return { data: { type: record.ownClass.type, id: record.id || undefined, attributes, relationships } };
}
