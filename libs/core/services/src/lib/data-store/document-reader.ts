import type { AbstractModel, ModelClass } from '@qov/core/data';
import {
  declarationsOf,
  keepUndeclaredAttribute,
  RECORD_STATE,
  type LinkDeclaration,
  type Sent,
} from '@qov/core/data';
import type { BrevaneDataStore } from './brevane-data-store';
import type { ApiDocument, Resource, ResourceIdentifier } from './document';

/** Attribute names that a class needs no further look at: declared, kept already, or another member's. */
const settledNames = new WeakMap<object, Set<string>>();

/** Turns one answer into records: one object per type and id, linked among each other. */
export class DocumentReader {
  private readonly records = new Map<string, AbstractModel>();
  /** Related resources of types without a class of their own; the links that lead to them may name one. */
  private readonly unbuilt = new Map<string, Resource>();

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

  /** Puts the answer to a save into the record that was saved. */
  readSaved(record: AbstractModel, sent: Sent): void {
    const state = record[RECORD_STATE];
    const [resource] = toList(this.document.data);
    state.receive(resource?.attributes ?? {}, sent);
    if (!resource) return;
    // An action's answer may be no record at all.
    if (resource.id) record.id = String(resource.id);
    keepAttributes(record, resource.attributes ?? {});
    this.records.set(keyOf(resource), record);
    this.linkAll([resource], [record], (name) => !state.linkChangedSince(sent, name));
  }

  private linkAll(
    resources: Resource[],
    records: AbstractModel[],
    mayChange?: (name: string) => boolean,
  ): void {
    const included = (this.document.included ?? []).filter((resource) => !this.records.has(keyOf(resource)));
    const related = included.map((resource) => {
      const model = this.store.modelOfType(resource.type);
      if (!model) this.unbuilt.set(keyOf(resource), resource);
      return model && this.build(model, resource);
    });
    resources.forEach((resource, place) => this.link(records[place], resource, mayChange));
    included.forEach((resource, place) => {
      const record = related[place];
      if (record) this.link(record, resource);
    });
  }

  private build<T extends AbstractModel>(model: ModelClass<T>, { type, id, attributes = {} }: Resource): T {
    const record = new model(this.store, { id: String(id), attributes });
    record[RECORD_STATE].settle();
    keepAttributes(record, attributes);
    this.records.set(`${type} ${id}`, record);
    return record;
  }

  private link(
    record: AbstractModel,
    { relationships }: Resource,
    mayChange?: (name: string) => boolean,
  ): void {
    if (!relationships) return;
    const { belongsTo, hasMany } = declarationsOf(record.constructor);
    for (const declaration of belongsTo) {
      const data = relationships[declaration.relationship]?.data;
      if (data === undefined || Array.isArray(data) || mayChange?.(declaration.propertyName) === false)
        continue;
      this.linkOne(record, declaration, data);
    }
    for (const declaration of hasMany) {
      const data = relationships[declaration.relationship]?.data;
      if (!Array.isArray(data) || mayChange?.(declaration.propertyName) === false) continue;
      const list = data.map((identifier) => this.find(declaration, identifier));
      // Identifiers alone say nothing of the records, so the list stays as it was.
      if (list.every(Boolean)) record[RECORD_STATE].receiveLink(declaration.propertyName, list);
    }
  }

  private linkOne(
    record: AbstractModel,
    declaration: LinkDeclaration,
    data: ResourceIdentifier | null,
  ): void {
    const state = record[RECORD_STATE];
    const name = declaration.propertyName;
    if (!data) return state.receiveLink(name, undefined);
    const known = this.find(declaration, data);
    if (known) return state.receiveLink(name, known);
    const held = state.heldLink(name) as AbstractModel | null | undefined;
    if (held?.id === data.id) return;
    const model = this.store.modelOfType(data.type) ?? declaration.model?.();
    state.receiveLink(name, model && this.store.createRecord(model, { id: data.id }), 'identifier');
  }

  /** The record that the answer holds for an identifier. */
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

const keyOf = ({ type, id }: ResourceIdentifier) => `${type} ${id}`;

const toList = (data: ApiDocument['data']) => (Array.isArray(data) ? data : data ? [data] : []);
