import { computed, DestroyRef, effect, inject, signal, untracked } from '@angular/core';
import { whyFailed, type QueryResult } from '@qov/core/data';
import {
  catchError,
  concatMap,
  EMPTY,
  forkJoin,
  map,
  of,
  range,
  shareReplay,
  Subscription,
  switchMap,
  takeWhile,
  tap,
  toArray,
  type Observable,
} from 'rxjs';
import type { Loadable } from './loadable';

interface Options<T, Kind> {
  /** The parameters of the list. A new value reloads the list; undefined lets it wait. */
  params?: () => Kind | undefined;
  /** Asks for one page, counted from 1. */
  read(page: number, params: Kind): Observable<QueryResult<T>>;
}

/** A list that loads page by page as the customer scrolls. The shown records stay when a later page fails. */
export class PagedList<T extends { id: string }, Kind = unknown> implements Loadable<T[]> {
  private readonly items = signal<T[] | undefined>(undefined);
  /** Kept until the next success, so that a retry moves nothing on the screen. */
  private readonly failure = signal<unknown>(undefined);
  private readonly refreshFailure = signal<unknown>(undefined);
  private readonly total = signal<number | undefined>(undefined);
  private readonly hasMore = signal(false);
  private readonly isReading = signal(false);
  private reading = Subscription.EMPTY;
  private pages = 0;
  private params!: Kind;

  /** The number of records on all pages, as the server counts them. */
  readonly count = this.total.asReadonly();
  readonly isLoading = this.isReading.asReadonly();
  readonly isComplete = computed(() => this.hasValue() && !this.hasMore());
  /** The error of the next page, while earlier ones are shown. */
  readonly moreError = computed(() => (this.hasValue() ? this.failure() : undefined));
  /** The error of the last refresh, while the former records are still shown. */
  readonly refreshError = this.refreshFailure.asReadonly();

  constructor(private readonly read: Options<T, Kind>['read']) {}

  hasValue = () => this.items() !== undefined;
  value = () => this.items()!;
  error = () => (this.hasValue() ? undefined : this.failure());

  /**
   * Starts another list and cancels the requests of the old one. Resolves when the first page has loaded or failed.
   */
  start(params: Kind): Promise<void> {
    this.stop();
    this.params = params;
    this.pages = 0;
    this.items.set(undefined);
    this.total.set(undefined);
    this.failure.set(undefined);
    this.refreshFailure.set(undefined);
    this.hasMore.set(true);
    return this.more();
  }

  stop(): void {
    this.reading.unsubscribe();
  }

  /** Requests the next page, or again one that has failed. Resolves when that has succeeded or failed. */
  more(): Promise<void> {
    if (!this.hasMore() || this.isReading()) return Promise.resolve();
    return this.run(
      this.read(this.pages + 1, this.params).pipe(
        // Where records have left the list, later ones have moved up to a page that is shown already.
        switchMap((page) =>
          Number(countOf(page)) < Number(this.total())
            ? this.readLastAgain().pipe(map((last) => [last, page]))
            : of([page]),
        ),
        catchError((failure: unknown) => {
          if (!this.pages || !isPastEnd(failure)) throw failure;
          return this.readLastAgain().pipe(map((last) => [last]));
        }),
        tap((pages) => this.take(this.items() ?? [], pages)),
      ),
    );
  }

  /** Reads the last shown page again. `take` then counts it once more, so it is no longer counted here. */
  private readLastAgain(): Observable<QueryResult<T>> {
    return this.read(this.pages, this.params).pipe(tap(() => this.pages--));
  }

  reload = () => this.more();

  /**
   * Reads all shown pages again and replaces them at once, so that the customer keeps their place. `next` is a list
   * to which records of this one move on: both change together, so that no record is missing in between.
   */
  async refresh(next?: PagedList<T, Kind>): Promise<void> {
    const lists = next ? [this, next] : [this];
    const shown = lists.filter((list) => list.hasValue());
    shown.forEach((list) => list.stop());
    const answers = forkJoin(shown.map((list) => list.readAgain())).pipe(shareReplay(1));
    await Promise.all(
      lists.map((list) => {
        if (!list.hasValue()) return list.more();
        return list.run(
          answers.pipe(
            tap((pages) => {
              list.pages = 0;
              list.refreshFailure.set(undefined);
              list.take([], pages[shown.indexOf(list)]!);
            }),
            // After a failure the former records stay: they were right a moment ago.
            catchError((failure: unknown) => {
              list.refreshFailure.set(failure);
              return EMPTY;
            }),
          ),
        );
      }),
    );
  }

  private readAgain(): Observable<QueryResult<T>[]> {
    return range(1, this.pages).pipe(
      concatMap((page) => this.read(page, this.params)),
      takeWhile((page) => !isLast(page), true),
      toArray(),
    );
  }

  /** Requests the last shown page again, and adds its new records. */
  catchUp(): Promise<void> {
    if (!this.pages) return this.more();
    if (this.isReading()) return Promise.resolve();
    return this.run(
      this.readLastAgain().pipe(
        tap((page) => this.take(this.items()!, [page])),
        catchError(() => EMPTY),
      ),
    );
  }

  /** Changes what is shown without asking the server. */
  update(change: (items: T[]) => T[]): void {
    this.items.update((items) => items && change(items));
  }

  private run(reading: Observable<unknown>): Promise<void> {
    return new Promise((resolve) => {
      this.isReading.set(true);
      this.reading = reading.subscribe({ error: (failure: unknown) => this.fail(failure) });
      this.reading.add(() => {
        this.isReading.set(false);
        resolve();
      });
    });
  }

  private fail(failure: unknown): void {
    // The list has become shorter than what is shown of it, so there is no next page.
    if (this.hasValue() && isPastEnd(failure)) this.hasMore.set(false);
    else this.failure.set(failure);
  }

  private take(before: T[], pages: QueryResult<T>[]): void {
    // A record that has moved between two answers would come twice.
    const found = new Map(before.map((item) => [item.id, item]));
    for (const item of pages.flatMap((page) => page.getModels()))
      if (!found.has(item.id)) found.set(item.id, item);
    this.items.set([...found.values()]);
    this.pages += pages.length;
    this.total.set(countOf(pages.at(-1)!));
    this.hasMore.set(!isLast(pages.at(-1)!));
    this.failure.set(undefined);
  }
}

const isPastEnd = (failure: unknown) =>
  ['Invalid page.', 'Página inválida.'].includes(whyFailed(failure).details[0]!);

const countOf = (answer: QueryResult<unknown>) => answer.getMeta().meta?.pagination?.count;

function isLast(answer: QueryResult<unknown>): boolean {
  const { page = 1, pages = 1 } = answer.getMeta().meta?.pagination ?? {};
  return page >= pages;
}

/** A list for a component: starts when the component is created or `params` change, and stops with the component. */
export function pagedList<T extends { id: string }, Kind = undefined>({
  params,
  read,
}: Options<T, Kind>): PagedList<T, Kind> {
  const list = new PagedList<T, Kind>(read);
  effect(() => {
    const kind = params?.();
    if (params && kind === undefined) return;
    untracked(() => void list.start(kind as Kind));
  });
  inject(DestroyRef).onDestroy(() => list.stop());
  return list;
}
