import { computed, signal } from '@angular/core';
import type {
  AbstractModel,
  DataStore,
  DocumentMeta,
  ErrorResponse,
  ModelClass,
  Query,
} from '@qov/core/data';
import type { Subscription } from 'rxjs';

/** Which records a paginator shows, and how many at a time. */
export interface PaginatorOptions {
  pageSize?: number;
  modelToPaginate?: ModelClass;
  useDatastore?: Partial<Pick<DataStore, 'findAll'>> | null;
  /** The query without its page; without a data store, the records themselves. */
  options?: Query | AbstractModel[];
}

type Meta = { meta?: DocumentMeta } | null;

const PAGES_OFFERED = 7;
const PAGES_BEFORE = 3;

/** One list of records, a page at a time. Its state is kept in signals, so templates follow it. */
export class ModelPaginatorControls {
  pageSize = 10;
  options: PaginatorOptions = {};
  unparsedPaginatorMeta: Meta = null;
  /** Whether a query is running. Until it ends, the former query's records are shown. */
  readonly isLoading = signal(false);
  /** Why the latest query failed. Undefined after a success, and while a query is running. */
  readonly failure = signal<ErrorResponse | undefined>(undefined);
  readonly hasFailed = computed(() => !!this.failure());

  private readonly page = signal(1);
  private readonly pages = signal(1);
  private readonly count = signal(0);
  private readonly records = signal<AbstractModel[]>([]);
  /** The page whose records are shown. */
  private shownPage = 1;
  private askedPage = 1;
  private running?: Subscription;

  get currentPage(): number {
    return this.page();
  }
  get totalPages(): number {
    return this.pages();
  }
  get totalEntries(): number {
    return this.count();
  }
  get entries(): AbstractModel[] {
    return this.records();
  }

  initControls(options: PaginatorOptions): void {
    this.options = options;
    this.pageSize = options.pageSize ?? this.pageSize;
    this.makeQuery();
  }

  /** Asks for the current page, again if it is shown already. */
  makeQuery(): void {
    const { modelToPaginate, useDatastore, options } = this.options;
    if (!useDatastore) {
      this.updatePaginationControls(null, (options as AbstractModel[] | undefined) ?? []);
      return;
    }
    if (!useDatastore.findAll || !modelToPaginate) return;
    // A late answer to an older query would replace what was asked for last.
    this.running?.unsubscribe();
    this.isLoading.set(true);
    this.failure.set(undefined);
    this.askedPage = this.currentPage;
    const query = { page: { size: this.pageSize, number: this.currentPage }, ...(options as Query) };
    this.running = useDatastore.findAll(modelToPaginate, query).subscribe({
      next: (result) => this.updatePaginationControls(result.getMeta(), result.getModels()),
      error: (failure: ErrorResponse) => this.recover(failure),
    });
  }

  /** Asks once more for the page that could not be read. */
  tryAgain(): void {
    this.page.set(this.askedPage);
    this.makeQuery();
  }

  updatePaginationControls(meta: Meta, entries: AbstractModel[]): void {
    this.isLoading.set(false);
    this.unparsedPaginatorMeta = meta;
    this.records.set(entries);
    const { page, pages, count } = meta
      ? (meta.meta?.pagination ?? {
          page: this.currentPage,
          pages: this.totalPages,
          count: this.totalEntries,
        })
      : { page: 0, pages: 0, count: entries.length };
    this.page.set(page);
    this.pages.set(pages);
    this.count.set(count);
    this.shownPage = page;
  }

  /** Starts another query with its first page. */
  startOver(options: Query): void {
    this.options = { ...this.options, options };
    this.page.set(1);
    this.makeQuery();
  }

  changePage(page = 1): void {
    if (page < 1 || page > this.totalPages) return;
    this.page.set(page);
    this.makeQuery();
  }

  getCurrentPage(): number {
    return this.currentPage;
  }
  getTotalPages(): number {
    return this.totalPages;
  }
  getEntries(): AbstractModel[] {
    return this.entries;
  }

  /** The numbers to offer: near the end they grow fewer, so that the current page keeps its place. */
  getPagesArray(): number[] {
    const first = Math.max(1, this.currentPage - PAGES_BEFORE);
    const length = Math.min(PAGES_OFFERED, this.totalPages - first + 1);
    return Array.from({ length: Math.max(0, length) }, (_, at) => first + at);
  }

  isCurrentPage(page = 1): boolean {
    return page === this.currentPage;
  }
  hasNextPage(): boolean {
    return this.totalPages > this.currentPage;
  }
  hasPrevPage(): boolean {
    return this.currentPage > 1;
  }

  private recover(failure: ErrorResponse): void {
    // The list has become shorter, as after a deletion, and no longer has this page: read the one before.
    if (failure.isNotFound && this.currentPage > 1) {
      this.page.update((page) => page - 1);
      this.makeQuery();
      return;
    }
    this.page.set(this.shownPage);
    this.isLoading.set(false);
    this.failure.set(failure);
  }

  // This app doesn't use the members below.

  getCount(): number {
    return this.totalEntries;
  }
}
