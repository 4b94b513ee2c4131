import { APP_BASE_HREF } from '@angular/common';
import { HttpClient, HttpErrorResponse } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import {
  copyContent,
  declarationsOf,
  ErrorResponse,
  findLost,
  ifNotFound,
  linkedRecords,
  noteCreated,
  noteLost,
  pathSegment,
  queryString,
  QueryResult,
  RECORD_STATE,
  whyFailed,
  type AbstractModel,
  type DataStore,
  type HeaderSet,
  type ModelClass,
  type Query,
  type Sent,
} from '@qov/core/data';
import type { FieldOptionsTable } from '@qov/core/decorator';
import {
  catchError,
  concat,
  defer,
  finalize,
  last,
  map,
  of,
  Subject,
  tap,
  throwError,
  type Observable,
} from 'rxjs';
import { ANSWER_TIMEOUT_MS } from '../answer-timeout';
import { registeredModels } from '../model-registry';
import type { ApiDocument } from './document';
import { DocumentReader } from './document-reader';
import { readPagesAsTheyCome, readPagesInOrder } from './pages';
import { relationshipsOf, saveDocument, type Relationships } from './save-document';

/** The upload speed of a bad network. Large saves, as with photos, get a longer timeout by it. */
const SLOWEST_UPLOAD_CHARS_PER_MS = 10;

type Options = Parameters<HttpClient['get']>[1];

/** Reads, creates, changes and deletes the API's records by model class. */
@Injectable({ providedIn: 'root' })
export class BrevaneDataStore implements DataStore {
  static readonly config = { baseUrl: '/api', models: registeredModels };

  private readonly http = inject(HttpClient);
  private readonly baseUrl = baseUrlBelow(inject(APP_BASE_HREF, { optional: true }));
  private readonly written = new Subject<ModelClass>();

  /** Emits the model class after each save or deletion, also a failed one: the server may have carried it out. */
  readonly writes = this.written.asObservable();

  /** The class that the registry builds for a type of the server. */
  modelOfType(type: string): ModelClass | undefined {
    const { models } = BrevaneDataStore.config;
    return Object.hasOwn(models, type) ? models[type] : undefined;
  }

  findAll<T extends AbstractModel>(
    model: ModelClass<T>,
    query?: Query | null,
    headers?: HeaderSet | null,
    customUrl?: string | null,
  ): Observable<QueryResult<T>> {
    return this.get((customUrl ?? this.listPath(model)) + queryString(query), headers).pipe(
      map((document) => {
        const records = new DocumentReader(this, document).readMany(model);
        return new QueryResult(records, { meta: document.meta });
      }),
    );
  }

  findRecord<T extends AbstractModel>(
    model: ModelClass<T>,
    id: string | number | null,
    query?: Query | null,
    headers?: HeaderSet | null,
    customUrl?: string | null,
  ): Observable<T> {
    const search = queryString(query);
    return defer(() => this.get((customUrl ?? this.recordPath(model, id)) + search, headers)).pipe(
      map((document) => new DocumentReader(this, document).readOne(model)),
    );
  }

  /** A new record; nothing is sent. The members become its id, its changed attributes and its links. */
  createRecord<T extends AbstractModel>(model: ModelClass<T>, members: Record<string, unknown> = {}): T {
    const { id, ...values } = members;
    const { attributes: declared, belongsTo, hasMany } = declarationsOf(model);
    for (const link of [...belongsTo, ...hasMany]) {
      const name = link.propertyName;
      if (name in values) values[name] = linkedRecords(this, model, link, values[name]);
    }
    const entries = Object.entries(values);
    const attributes = Object.fromEntries(entries.filter(([name]) => declared.has(name)));
    const record = new model(this, { id: id as string | undefined, attributes: { ...attributes } });
    record[RECORD_STATE].settle();
    record[RECORD_STATE].markChanged(attributes);
    Object.assign(record, Object.fromEntries(entries.filter(([name]) => !declared.has(name))));
    record[RECORD_STATE].noteStart();
    return record;
  }

  /** Emits once, when the record is gone. */
  deleteRecord(model: ModelClass, id: string | number, headers?: HeaderSet | null): Observable<void> {
    return defer(() => this.request('DELETE', this.recordPath(model, id), headers)).pipe(
      map(() => undefined),
      // An earlier try or another phone has already deleted the record.
      ifNotFound(() => of(undefined)),
      finalize(() => this.written.next(model)),
    );
  }

  /**
   * Sends a record's changes and links, and puts the server's answer into the same record. A new record is looked for
   * first if a save of it got no clear answer.
   */
  saveRecord<T extends AbstractModel>(
    record: T,
    query?: Query | null,
    headers?: HeaderSet | null,
    customUrl?: string | null,
  ): Observable<T> {
    const search = queryString(query);
    const sending = defer(() => {
      const { id, modelClass, ownClass } = record;
      const path = customUrl ?? (id ? this.recordPath(ownClass, id) : this.listPath(ownClass));
      const state = record[RECORD_STATE];
      const sent = state.startSave();
      const relationships = this.getRelationships(record, sent);
      const body = saveDocument(record, sent, relationships);
      const fail = (failure?: unknown) => {
        state.failSave(sent);
        const isInDoubt = !failure || whyFailed(failure).leavesDoubt;
        if (isInDoubt && !id && !customUrl) noteLost(record, sent);
      };
      return this.request<ApiDocument | null>(id ? 'PATCH' : 'POST', path + search, headers, body).pipe(
        tap((answer) => {
          // The server answers with the new record. Without its id, each later change of it would fail.
          if (!id && !customUrl && !answer?.data) throw new ErrorResponse(200);
        }),
        tap({ error: fail, unsubscribe: fail }),
        map((answer) => {
          new DocumentReader(this, answer ?? {}).readSaved(record, sent);
          if (!id) noteCreated(record);
          return this.updateRelationships(record, relationships);
        }),
        finalize(() => this.written.next(modelClass)),
      );
    });
    return customUrl ? sending : concat(findLost(record), sending);
  }

  /** The `relationships` member of a save; undefined when the record has no links to send. */
  getRelationships(
    record: AbstractModel,
    sent: Sent = record[RECORD_STATE].takeChanges(),
  ): Relationships | undefined {
    return relationshipsOf(record, sent.links);
  }

  /** Puts a saved record into the to-many list of the records it now belongs to, where they have one. */
  updateRelationships<T extends AbstractModel>(record: T, relationships?: Relationships): T {
    const members = record as unknown as Record<string, unknown>;
    for (const name of Object.keys(relationships ?? {})) {
      const related = members[name];
      if (!related || Array.isArray(related)) continue;
      const owner = related as AbstractModel;
      const link = owner.hasMany?.find(
        ({ relationship }) => this.modelOfType(relationship) === record.constructor,
      );
      if (link) owner[RECORD_STATE].joinList(link.propertyName, record);
    }
    return record;
  }

  /** Every page of a list: a longer list each time a page arrives, in the order of the answers. */
  findAllPages<T extends AbstractModel>(
    model: ModelClass<T>,
    query: Query,
    headers?: HeaderSet | null,
    customUrl?: string | null,
  ): Observable<T[]> {
    return readPagesAsTheyCome(copyContent(query), (page) => this.findAll(model, page, headers, customUrl));
  }

  /** Every page of a list: one result at the end, in page order. */
  findAllPages2<T extends AbstractModel>(
    model: ModelClass<T>,
    query: Query,
    headers?: HeaderSet | null,
    customUrl?: string | null,
  ): Observable<QueryResult<T>> {
    return this.findPageByPage(model, query, headers, customUrl).pipe(last());
  }

  /** Every page of a list, in page order: longer results as pages arrive. The last has `page` equal to `pages`. */
  findPageByPage<T extends AbstractModel>(
    model: ModelClass<T>,
    query: Query,
    headers?: HeaderSet | null,
    customUrl?: string | null,
  ): Observable<QueryResult<T>> {
    return readPagesInOrder(copyContent(query), (page) => this.findAll(model, page, headers, customUrl));
  }

  /** A plain GET for an action whose answer is no record. */
  httget<T = unknown>(url: string, options?: Options): Observable<T> {
    return this.http
      .get<T>(url, { timeout: ANSWER_TIMEOUT_MS, ...(options as object) })
      .pipe(catchError(failRequest));
  }

  httppost<T = unknown>(url: string, body: unknown, options?: Options): Observable<T> {
    return this.http
      .post<T>(url, body, { timeout: ANSWER_TIMEOUT_MS, ...(options as object) })
      .pipe(catchError(failRequest));
  }

  private listPath({ endpoint, type }: ModelClass): string {
    return `${this.baseUrl}/${endpoint ?? type}`;
  }

  /** Throws without an id: the path would be that of the list, whose first record would be taken. */
  private recordPath(model: ModelClass, id: string | number | null): string {
    if (id === null || id === undefined || id === '') throw new RangeError(`No id for a ${model.type}`);
    return `${this.listPath(model)}/${pathSegment(id)}`;
  }

  private get(url: string, headers?: HeaderSet | null): Observable<ApiDocument> {
    return this.request<ApiDocument | null>('GET', url, headers).pipe(
      map((document) => {
        // An empty answer was cut off on its way: the next try may bring it whole.
        if (!document) throw new ErrorResponse(200);
        return document;
      }),
    );
  }

  private request<T>(method: string, url: string, headers?: HeaderSet | null, body?: unknown): Observable<T> {
    const size = body ? JSON.stringify(body).length : 0;
    const timeout = ANSWER_TIMEOUT_MS + Math.round(size / SLOWEST_UPLOAD_CHARS_PER_MS);
    const options = { body, headers: headers ?? undefined, timeout };
    return this.http.request<T>(method, url, options).pipe(catchError(failRequest));
  }

  // This app doesn't use the members below.

  /** Replaces one relationship at the server; the answer is handed back unread. */
  saveRelationship(
    name: string,
    { type, endpoint }: { type: string; endpoint?: string },
    _options: FieldOptionsTable,
    record: AbstractModel,
  ): Observable<unknown> {
    const path = `api/${endpoint ?? type}/${pathSegment(record.pk)}/relationships/${pathSegment(name)}/`;
    const related = (record as unknown as Record<string, AbstractModel | AbstractModel[] | null | undefined>)[
      name
    ];
    const identify = (one: AbstractModel) => ({ type: one.modelClass.type, id: Number.parseInt(one.pk, 10) });
    const data = Array.isArray(related)
      ? related.length
        ? related.map(identify)
        : null
      : related && identify(related);
    return this.request('PATCH', path, null, { data: data ?? null });
  }
}

/** The API's address, also where the app is not served from the root. */
function baseUrlBelow(baseHref: string | null): string {
  const { baseUrl } = BrevaneDataStore.config;
  return baseHref && !baseUrl.includes('http') ? baseHref.replace(/\/$/, '') + baseUrl : baseUrl;
}

/** Turns a failed request into the error type that all callers get. */
const failRequest = (failure: unknown) =>
  throwError(() => (failure instanceof HttpErrorResponse ? ErrorResponse.of(failure) : failure));
