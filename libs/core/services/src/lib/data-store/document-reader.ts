import {
  AbstractModel,
  declarationsOf,
  followOwnClass,
  keepUndeclaredAttribute,
  RECORD_STATE,
  type LinkDeclaration,
  type ModelClass,
  type Sent,
} from '@qov/core/data';
import type { BrevaneDataStore } from './brevane-data-store';
import type { ApiDocument, Resource, ResourceIdentifier } from './document';

/** By class: the attribute names that `keepAttributes` skips, because they need no accessor any more. */
const settledNames = new WeakMap<object, Set<string>>();

/** Turns one answer into records: one object per type and id, linked among each other. */
export class DocumentReader {
  private readonly records = new Map<string, AbstractModel>();
  /** By type and id: related resources whose type has no registered class. The link to them may declare a class. */
  private readonly unbuilt = new Map<string, Resource>();
  /** By type and id: related records that the app has loaded already. The answer to a save changes them in place. */
  private held?: Map<string, AbstractModel>;

  constructor(
    private readonly store: BrevaneDataStore,
    private readonly document: ApiDocument,
  ) {}

  readMany<T extends AbstractModel>(model: ModelClass<T>): T[] {
    const resources = toList(this.document.data);
    const records = resources.map((resource) => this.build(model, resource));
    this.linkAll(resources, records);
    return records;
  }

  readOne<T extends AbstractModel>(model: ModelClass<T>): T {
    const [record] = this.readMany(model);
    return record ?? this.store.createRecord(model);
  }

  /** Puts the answer to a save into the record that was saved, and into those that it leads to. */
  readSaved(record: AbstractModel, sent: Sent): void {
    const state = record[RECORD_STATE];
    const [resource] = toList(this.document.data);
    state.receive(resource?.attributes ?? {}, sent);
    if (!resource) return;
    // The answer to an action may be no record, and has no id then.
    if (resource.id && !(sent.isOvertaken && record.id)) record.id = String(resource.id);
    if (sent.isOvertaken) return;
    keepAttributes(record, resource.attributes ?? {});
    this.records.set(keyOf(resource), record);
    const included = new Set(this.document.included?.filter(({ id }) => id).map(keyOf));
    included.delete(keyOf(resource));
    this.collectHeld(record, included);
    this.linkAll([resource], [record], sent);
  }

  /** Finds the related resources that the app has already loaded as records, which may have unsaved changes. */
  private collectHeld(record: AbstractModel, wanted: Set<string>): void {
    if (!wanted.size) return;
    for (const related of record[RECORD_STATE].links.records()) {
      const key = keyOf({ type: related.modelClass.type, id: related.id });
      if (!wanted.delete(key)) continue;
      (this.held ??= new Map()).set(key, related);
      this.collectHeld(related, wanted);
    }
  }

  private linkAll(resources: Resource[], records: AbstractModel[], sent?: Sent): void {
    const included = (this.document.included ?? []).filter((resource) => !this.records.has(keyOf(resource)));
    const related = included.map((resource) => this.buildRelated(resource));
    resources.forEach((resource, place) => this.link(records[place]!, resource, sent));
    included.forEach((resource, place) => {
      const record = related[place];
      if (record) this.link(record, resource);
    });
  }

  private buildRelated(resource: Resource): AbstractModel | undefined {
    const held = this.held?.get(keyOf(resource));
    if (held) {
      held[RECORD_STATE].receive(resource.attributes ?? {});
      keepAttributes(held, resource.attributes ?? {});
      this.records.set(keyOf(resource), held);
      return held;
    }
    const model = this.store.modelOfType(resource.type);
    if (!model) this.unbuilt.set(keyOf(resource), resource);
    return model && this.build(model, resource);
  }

  private build<T extends AbstractModel>(model: ModelClass<T>, resource: Resource): T {
    const { id, attributes = {} } = resource;
    const record = new model(this.store, { id: id ? String(id) : undefined, attributes });
    const own = this.ownClass(model, resource);
    if (own) followOwnClass(record, own);
    record[RECORD_STATE].settle();
    keepAttributes(record, attributes);
    // No link can point to a resource without an id, and two of these are different records.
    if (id) this.records.set(keyOf(resource), record);
    return record;
  }

  /** The class of a resource's own type, if the request named only a related class. */
  private ownClass(model: ModelClass, { type, attributes = {} }: Resource): ModelClass | undefined {
    const key = model.ownTypeOf?.(attributes) ?? type;
    const own = key === model.type ? undefined : this.store.modelOfType(key);
    return own && own !== model && familyOf(own) === familyOf(model) ? own : undefined;
  }

  private link(record: AbstractModel, { relationships }: Resource, sent?: Sent): void {
    if (!relationships) return;
    const { links } = record[RECORD_STATE];
    const { belongsTo, hasMany } = record;
    for (const declaration of belongsTo) {
      const data = relationships[declaration.relationship]?.data;
      if (data === undefined || Array.isArray(data) || links.isChanged(declaration.propertyName, sent))
        continue;
      this.linkOne(record, declaration, data);
    }
    for (const declaration of hasMany) {
      const data = relationships[declaration.relationship]?.data;
      if (!Array.isArray(data) || links.isChanged(declaration.propertyName, sent)) continue;
      const list = data.map((identifier) => this.find(declaration, identifier));
      // If the answer lacks some of the records, the list stays as it was.
      if (list.every(Boolean)) links.receiveList(declaration.propertyName, list, sent);
    }
  }

  private linkOne(
    record: AbstractModel,
    declaration: LinkDeclaration,
    data: ResourceIdentifier | null,
  ): void {
    const { links } = record[RECORD_STATE];
    const name = declaration.propertyName;
    if (!data) return links.receive(name, undefined);
    const known = this.find(declaration, data);
    if (known) return links.receive(name, known);
    const held = links.held(name) as AbstractModel | null | undefined;
    if (held?.id === data.id) return;
    const model = this.store.modelOfType(data.type) ?? declaration.model?.();
    links.receive(name, model && this.store.createRecord(model, { id: data.id }), 'identifier');
  }

  /** The record that the server's answer contains for an identifier. */
  private find({ model }: LinkDeclaration, identifier: ResourceIdentifier): AbstractModel | undefined {
    const key = keyOf(identifier);
    const known = this.records.get(key);
    const resource = known ? undefined : this.unbuilt.get(key);
    if (!model || !resource) return known;
    const record = this.build(model(), resource);
    this.link(record, resource);
    return record;
  }
}

function keepAttributes(record: AbstractModel, attributes: Record<string, unknown>): void {
  const model = record.constructor;
  let settled = settledNames.get(model);
  if (!settled) settledNames.set(model, (settled = new Set(declarationsOf(model).attributes.keys())));
  for (const name in attributes) {
    if (settled.has(name)) continue;
    keepUndeclaredAttribute(record, name);
    settled.add(name);
  }
}

/** The ancestor of a model right below `AbstractModel`. Models that share it are related. */
function familyOf(model: object): object {
  let family = model;
  for (let base = model; base !== AbstractModel; base = Object.getPrototypeOf(base) as object) family = base;
  return family;
}

const keyOf = ({ type, id }: ResourceIdentifier) => `${type} ${id}`;

const toList = (data: ApiDocument['data']) => (Array.isArray(data) ? data : data ? [data] : []);
