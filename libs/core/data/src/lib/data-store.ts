import type { HttpHeaders } from '@angular/common/http';
import type { FieldOptionsTable } from '@qov/core/decorator';
import type { Observable } from 'rxjs';
import type { AbstractModel, ModelClass } from './models/abstract.model';
import type { Query } from './query';
import type { QueryResult } from './query-result';

export type HeaderSet = HttpHeaders | Record<string, string>;

/** The part of the data store that records and their forms use. */
export interface DataStore {
  /** The class that the app builds for a type of the server. */
  modelOfType(type: string): ModelClass | undefined;
  createRecord<T extends AbstractModel>(model: ModelClass<T>, members?: Record<string, unknown>): T;
  findAll<T extends AbstractModel>(
    model: ModelClass<T>,
    query?: Query | null,
    headers?: HeaderSet | null,
    customUrl?: string | null,
  ): Observable<QueryResult<T>>;
  findRecord<T extends AbstractModel>(
    model: ModelClass<T>,
    id: string | number | null,
    query?: Query | null,
  ): Observable<T>;
  /** Succeeds too when the record is gone already. */
  deleteRecord(model: ModelClass, id: string | number): Observable<void>;
  saveRecord<T extends AbstractModel>(
    record: T,
    query?: Query | null,
    headers?: HeaderSet | null,
    customUrl?: string | null,
  ): Observable<T>;
  saveRelationship(
    name: string,
    model: { type: string; endpoint?: string },
    options: FieldOptionsTable,
    record: AbstractModel,
  ): Observable<unknown>;
  httget<T = unknown>(url: string): Observable<T>;
}
