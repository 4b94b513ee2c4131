import {
  catchError,
  concat,
  defer,
  ignoreElements,
  map,
  merge,
  of,
  switchMap,
  toArray,
  type Observable,
} from 'rxjs';
import { fieldOptionsOf, type FieldOptionsTable } from '@qov/core/decorator';
import type { DataStore, HeaderSet } from '../data-store';
import { whyFailed } from '../error-response';
import { declarationsOf, RecordId, type Declarations, type LinkDeclaration } from '../fields/declarations';
import { RECORD_STATE, RecordState, type Attributes } from '../fields/record-state';
import type { AbstractForm } from '../forms/AbstractForm';
import { pathSegment } from '../path-segment';
import type { Query } from '../query';
import { defaultDisplayGroups, type DisplayColumn } from './display-groups';
import { findLost } from './lost-record';
import type { SmartTableOptions } from './smart-table-options';

/** The data for a new record object. */
export interface RecordData {
  id?: string | null;
  attributes?: Attributes;
}

/** A model class that records can be made of, with the static members that describe it. */
export interface ModelClass<T extends AbstractModel = AbstractModel> {
  new (service: DataStore, data?: RecordData): T;
  readonly type: string;
  readonly endpoint?: string;
  readonly include: string | null;
  readonly query_fields: string | null;
  readonly smartTableOptions: SmartTableOptions | null;
  readonly isReadOnly: boolean;
  readonly recognisedBy?: readonly string[];
  readonly formSections: () => DisplayColumn[];
  /** The registry's name for a record's own class, where the server has one type for several classes. */
  readonly ownTypeOf?: (attributes: Attributes) => string | undefined;
}

/** Children whose save, or that of their own children, failed: the parent's next `saveAll` tries them again. */
const refusedChildren = new WeakSet<AbstractModel>();

/** Throws one of the failures, if any; preferably one that leaves the server's state unclear. */
function throwAnyFailure(failures: unknown[]): void {
  if (failures.length) throw failures.find((one) => whyFailed(one).leavesDoubt) ?? failures[0];
}

/**
 * Base of every record of the API. Records are made by the data store. Values that a constructor writes to the
 * record's fields count as received from the server: a save does not send them.
 */
export abstract class AbstractModel {
  /** The JSON:API type that a save sends for records of the class. */
  static readonly type: string;
  /** Path below the API's base; the type where a class names none. */
  static readonly endpoint?: string;
  static readonly include: string | null = null;
  static readonly query_fields: string | null = null;
  static readonly smartTableOptions: SmartTableOptions | null = null;
  /** Written by the server alone: lists and forms only show such records. */
  static readonly isReadOnly: boolean = false;
  /**
   * The attributes by which a new record is found at the server after its answer was lost: all that were sent, unless
   * the class names some. With an empty list it is never looked for.
   */
  static readonly recognisedBy?: readonly string[];
  /** Returns new form sections for each record, because the record's form adds its fields to them. */
  static readonly formSections: () => DisplayColumn[] = defaultDisplayGroups;

  /** Set by the form builder, which phones that show no record's form never load. */
  static makeForm?: (pattern: AbstractModel) => AbstractForm;

  readonly [RECORD_STATE]: RecordState;
  private sections?: DisplayColumn[];

  /** Not set until the server has created the record. */
  @RecordId() id!: string;

  constructor(
    public service: DataStore,
    data?: RecordData,
  ) {
    this[RECORD_STATE] = new RecordState(declarationsOf(new.target).attributes, data?.id, data?.attributes);
  }

  /** The key in the record's URLs. Assigning it has no effect. */
  get pk(): string {
    return this.id;
  }
  set pk(_key: unknown) {
    // The setter exists because forms write back every member that they hold.
  }

  /** The sections of the record's form. */
  get displayGroups(): DisplayColumn[] {
    return (this.sections ??= this.ownClass.formSections());
  }
  set displayGroups(sections: DisplayColumn[]) {
    this.sections = sections;
  }

  get modelClass(): ModelClass<this> {
    return this.constructor as ModelClass<this>;
  }

  /** The class that forms and saves follow: that of the record's own type, even if read through a related one. */
  get ownClass(): ModelClass {
    return this[RECORD_STATE].ownClass ?? this.modelClass;
  }

  get belongsTo(): readonly LinkDeclaration[] {
    return declarationsOf(this.ownClass).belongsTo;
  }

  get hasMany(): readonly LinkDeclaration[] {
    return declarationsOf(this.ownClass).hasMany;
  }

  get extraOptions(): FieldOptionsTable {
    return fieldOptionsOf(this.ownClass);
  }

  getAttributeMetada(): Declarations['attributes'] {
    return declarationsOf(this.ownClass).attributes;
  }

  /** Whether a save would send any attribute. */
  get hasDirtyAttributes(): boolean {
    this[RECORD_STATE].track();
    return Object.keys(this[RECORD_STATE].changes()).length > 0;
  }

  /**
   * Takes back every change since the record was last read or saved, links included; a new record returns
   * to what it was created with. For records that several screens share, when a save was refused.
   */
  discardChanges(): void {
    // No save sends these lists: the app changes them to match the server, so there is nothing to undo.
    const followed = this.hasMany.filter((link) => link.keptByServer);
    this[RECORD_STATE].discardChanges(followed.map((link) => link.propertyName));
    refusedChildren.delete(this);
  }

  /** Takes fields over that another copy of this record has read from the server. */
  takeOver(other: this, fields: readonly (keyof this & string)[]): void {
    this[RECORD_STATE].takeOver(other[RECORD_STATE], fields);
  }

  /** Creates or changes the record at the server. Gives this record with the server's answer in it. */
  save(query?: Query | null, headers?: HeaderSet | null, customUrl?: string | null): Observable<this> {
    return this.service.saveRecord(this, query, headers, customUrl);
  }

  /**
   * Saves the record, then its new children and those in `refusedChildren`, each with its own children.
   */
  saveAll(query?: Query | null, headers?: HeaderSet | null, customUrl?: string | null): Observable<this> {
    const children = this.getHasManyEntities();
    const saving = this.save(query, headers, customUrl).pipe(
      switchMap((parent) =>
        // Wait for all saves, even after a failure: an aborted one could create its record and miss the id.
        merge(...children.filter((child) => child.adopt(parent)).map((child) => child.saveBelow())).pipe(
          toArray(),
          map(throwAnyFailure),
          map(() => parent),
        ),
      ),
    );
    return defer(() => {
      // `takeChanges` throws for invalid values: fail before the first request, not after half of them.
      const newcomers = [...this.newRecordsBelow()];
      for (const record of newcomers) record[RECORD_STATE].takeChanges();
      // The record's own save names the members of its lists: without a lost one, the server might unlink it.
      return concat(...newcomers.map(findLost), saving);
    });
  }

  private newRecordsBelow(found = new Set<AbstractModel>()): Set<AbstractModel> {
    for (const child of this.getHasManyEntities()) {
      if (!child.id && !found.has(child)) child.newRecordsBelow(found.add(child));
    }
    return found;
  }

  /**
   * Links the child to its saved parent. Returns whether to save the child now: if it is new, not empty and has such a
   * link, or if it is in `refusedChildren`.
   */
  private adopt(parent: AbstractModel): boolean {
    this.service = parent.service;
    const links = this as unknown as Record<string, AbstractModel | null | undefined>;
    const declared = this.linksTo(parent);
    for (const { propertyName } of declared)
      if (links[propertyName]?.id !== parent.id) links[propertyName] = parent;
    return refusedChildren.delete(this) || (!this.id && declared.length > 0 && this.hasDirtyAttributes);
  }

  /** Emits nothing but a failure, as a value, so that the saves of the other children go on. */
  private saveBelow(): Observable<unknown> {
    return this.saveAll().pipe(
      ignoreElements(),
      catchError((failure: unknown) => {
        refusedChildren.add(this);
        return of(failure);
      }),
    );
  }

  /** The child's links named like the parent's type or, where there are none, like that of its base class. */
  private linksTo(parent: AbstractModel): LinkDeclaration[] {
    for (let model = parent.ownClass; model.type; model = Object.getPrototypeOf(model) as typeof model) {
      const name = model.type.toLowerCase();
      const links = this.belongsTo.filter((link) => link.relationship === name);
      if (links.length) return links;
    }
    return [];
  }

  /** The records of all to-many links, in declaration order. */
  getHasManyEntities(): AbstractModel[] {
    return this.hasMany.flatMap(({ propertyName }) => {
      const list = (this as Record<string, unknown>)[propertyName];
      return Array.isArray(list) ? (list as AbstractModel[]) : [];
    });
  }

  /** The record's form, with its field list and sections and no members yet. */
  getForm(): AbstractForm {
    const { makeForm } = AbstractModel;
    if (!makeForm) throw new Error('Forms of records need the form builder to be loaded');
    const { ownClass } = this;
    return makeForm(ownClass === this.modelClass ? this : this.service.createRecord(ownClass));
  }

  toString(): string {
    return `(ID: ${this.id})`;
  }

  /** Joins the parts of a record's text that are there. Without any, its id stands for it. */
  protected textFrom(...parts: unknown[]): string {
    return parts.filter(Boolean).join(' ') || AbstractModel.prototype.toString.call(this);
  }

  // This app doesn't use the members below.

  /** Replaces one relationship of the record at the server. */
  saveRelationship(name: string): Observable<unknown> {
    const { type, endpoint } = this.ownClass;
    return this.service.saveRelationship(name, { type, endpoint }, this.extraOptions, this);
  }

  getRelationshipLink(relationship: string): string {
    return `api/${this.endpointPath}/${pathSegment(this.pk)}/relationships/${relationship}/`;
  }

  gerRelationLink(relationship: string): string {
    return `${this.endpointPath}/${pathSegment(this.pk)}/${relationship}/`;
  }

  private get endpointPath(): string {
    return this.ownClass.endpoint ?? this.ownClass.type;
  }
}
