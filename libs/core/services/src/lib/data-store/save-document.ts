import type { AbstractModel, Sent } from '@qov/core/data';
import type { ResourceIdentifier } from './document';

export type Relationships = Record<string, { data: ResourceIdentifier | ResourceIdentifier[] | null }>;

const identify = (record: AbstractModel): ResourceIdentifier => ({
  type: record.modelClass.type,
  id: record.id,
});

/** The links of a record as a save speaks of them; nothing when there are none. */
export function relationshipsOf(record: AbstractModel, links: Sent['links']): Relationships | undefined {
  const { belongsTo, hasMany } = record;
  const relationships: Relationships = {};
  let spoken = false;
  for (const { propertyName, relationship } of belongsTo) {
    const related = links.get(propertyName) as AbstractModel | null | undefined;
    if (related === undefined) continue;
    spoken = true;
    if (related === null) relationships[relationship] = { data: null };
    else if (related.id) {
      const { type } = related.ownClass;
      const isNamedAfterIt = relationship === type.toLowerCase();
      relationships[relationship] = { data: { ...identify(related), ...(isNamedAfterIt && { type }) } };
    }
  }
  for (const { propertyName, relationship, keptByServer } of hasMany) {
    const list = links.get(propertyName) as AbstractModel[] | undefined;
    if (!Array.isArray(list) || keptByServer) continue;
    spoken = true;
    relationships[relationship] = { data: list.filter((related) => related.id).map(identify) };
  }
  return spoken ? relationships : undefined;
}

export function saveDocument(record: AbstractModel, { attributes }: Sent, relationships?: Relationships) {
  return { data: { type: record.ownClass.type, id: record.id || undefined, attributes, relationships } };
}
